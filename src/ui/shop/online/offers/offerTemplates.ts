// What an offer begins as, and what keeps a text from being opened in WhatsApp.

import { offersText } from '../../../locales/features/offers.ts';
import type { TextValues } from '../../../locales/fillText.ts';
import type { Translate } from '../../../locales/translate.ts';

export const OFFER_TEMPLATES = Object.freeze(['birthday', 'festival', 'newItems', 'custom'] as const);
export type OfferTemplate = (typeof OFFER_TEMPLATES)[number];

export const isOfferTemplate = (value: unknown): value is OfferTemplate => OFFER_TEMPLATES.some((template) => template === value);

/** A birthday is one person's. */
export const hasShareMessage = (template: OfferTemplate): boolean => template !== 'birthday';

export interface OfferTexts {
  /** For one customer, whom it names. */
  readonly personal: string;
  /** For many at once. */
  readonly general: string;
}

export function offerTemplateTexts(t: Translate, template: OfferTemplate): OfferTexts {
  if (template === 'custom') return { personal: '', general: '' };
  return {
    personal: offersText(t, `text.${template}.personal`),
    general: template === 'birthday' ? '' : offersText(t, `text.${template}.general`),
  };
}

export const OFFER_TEXT_MAX = 500; // signs as people count them, not as they are stored

export const offerLength = (text: string): number => [...text].length;

export interface OfferProblem {
  readonly key: 'generalHasName' | 'emptyText' | 'tooLong';
  readonly values?: TextValues;
}

/** `filled` is what would be sent; `typed` is the text for many as it was written, null when one customer gets it. */
export function offerTextProblem(filled: string, typed: string | null): OfferProblem | null {
  if (typed?.includes('{name}')) return { key: 'generalHasName' };
  if (filled.trim() === '') return { key: 'emptyText' };
  const count = offerLength(filled);
  return count > OFFER_TEXT_MAX ? { key: 'tooLong', values: { count, max: OFFER_TEXT_MAX } } : null;
}
