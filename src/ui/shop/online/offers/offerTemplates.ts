// The texts with which an offer begins, and the checks before it is opened in WhatsApp.

import { offersText } from '../../../locales/features/offers.ts';
import type { TextValues } from '../../../locales/fillText.ts';
import type { Translate } from '../../../locales/translate.ts';

export const OFFER_TEMPLATES = Object.freeze(['birthday', 'festival', 'newItems', 'custom'] as const);
export type OfferTemplate = (typeof OFFER_TEMPLATES)[number];

export const isOfferTemplate = (value: unknown): value is OfferTemplate => OFFER_TEMPLATES.some((template) => template === value);

/** A birthday offer is for one person, so it has no text for many. */
export const hasShareMessage = (template: OfferTemplate): boolean => template !== 'birthday';

export interface OfferTexts {
  /** The text for one customer, with his name. */
  readonly personal: string;
  /** The text for many customers at once. */
  readonly general: string;
}

export function offerTemplateTexts(t: Translate, template: OfferTemplate): OfferTexts {
  if (template === 'custom') return { personal: '', general: '' };
  return {
    personal: offersText(t, `text.${template}.personal`),
    general: template === 'birthday' ? '' : offersText(t, `text.${template}.general`),
  };
}

export const OFFER_TEXT_MAX = 500; // characters as people count them, not as they are stored

export const offerLength = (text: string): number => [...text].length;

export interface OfferProblem {
  readonly key: 'generalHasName' | 'emptyText' | 'tooLong';
  readonly values?: TextValues;
}

/** `filled` is the text to be sent. `typed` is the text for many before its placeholders were filled; null for a text to one customer. */
export function offerTextProblem(filled: string, typed: string | null): OfferProblem | null {
  if (typed?.includes('{name}')) return { key: 'generalHasName' };
  if (filled.trim() === '') return { key: 'emptyText' };
  const count = offerLength(filled);
  return count > OFFER_TEXT_MAX ? { key: 'tooLong', values: { count, max: OFFER_TEXT_MAX } } : null;
}
