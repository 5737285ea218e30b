// A shop's request for a call: the required fields, and the meaning of a refusal.

import { ApiError } from '../../base/api/apiError.ts';
import type { CallBackRequest } from '../../base/api/support.ts';
import { plainDigits } from '../../kit/base/plainDigits.ts';
import type { support } from '../../locales/features/support.ts';
import type { KeysOf } from '../../locales/textKeys.ts';

export type SupportKey = KeysOf<typeof support>;

export const CALLBACK_TOPICS = Object.freeze([
  'billing',
  'plan',
  'printer',
  'onlineOrders',
  'items',
  'reports',
  'other',
] as const);
export type Topic = (typeof CALLBACK_TOPICS)[number];

export interface CallBackForm extends CallBackRequest {
  readonly topic: Topic;
}

export type CallBackProblems = Partial<Readonly<Record<'name' | 'phone' | 'note', SupportKey>>>;

/** In characters. */
export const CALLBACK_NAME_MAX = 60;
export const CALLBACK_NOTE_MAX = 300;
const NAME_MIN = 2;
const PHONE_DIGITS = Object.freeze({ min: 6, max: 15 });

/** The digits, converted from any script and without the signs between them; null when they can't be a phone number. */
export function phoneDigitsOf(phone: string): string | null {
  const digits = plainDigits(phone.trim())
    .replace(/^\+/, '')
    .replace(/[\s\-.()]/g, '');
  const fits = digits.length >= PHONE_DIGITS.min && digits.length <= PHONE_DIGITS.max;
  return fits && /^[0-9]+$/.test(digits) ? digits : null;
}

/** The number is sent as it was typed, because its signs and spacing may help the person who calls. */
export const trimmed = (form: CallBackForm): CallBackForm => ({
  ...form,
  name: form.name.trim(),
  phone: form.phone.trim(),
  note: form.note.trim(),
});

export function callBackProblems({ name, phone, note }: CallBackForm): CallBackProblems {
  return {
    ...((name.length < NAME_MIN || name.length > CALLBACK_NAME_MAX) && { name: 'form.nameError' }),
    ...(phoneDigitsOf(phone) === null && { phone: 'form.phoneError' }),
    ...(note.length > CALLBACK_NOTE_MAX && { note: 'form.noteError' }),
  };
}

export interface CallBackRefusal {
  readonly key: 'alreadyOpen' | 'notSetUp' | 'sendFailed';
  /** The server's own reason, about the typed values. */
  readonly words: string;
}

export function callBackRefusalOf(error: unknown): CallBackRefusal {
  const { reason, message } = error instanceof ApiError ? error : { reason: null, message: '' };
  if (reason === 'tooMany') return { key: 'alreadyOpen', words: '' };
  if (reason === 'notSetUp') return { key: 'notSetUp', words: '' };
  return { key: 'sendFailed', words: reason === 'invalidInput' ? message : '' };
}
