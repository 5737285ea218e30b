// Checks the new address or number, and hides a part of it while the code is on its way.

import { validatePhone, type WrongAnswer } from '../../base/phone/validatePhone.ts';

export type ContactKind = 'email' | 'mobile';

const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;
const MOBILE = /^\d{6,20}$/;

/** Null when the value can be sent. */
export function wrongContact(kind: ContactKind, next: string, present: string, dialCode: string): WrongAnswer | null {
  const isEmail = kind === 'email';
  if (next === '') return { key: isEmail ? 'settings.enterNewEmail' : 'settings.enterNewMobile' };
  if (!(isEmail ? EMAIL : MOBILE).test(next)) return { key: isEmail ? 'settings.validEmail' : 'settings.validMobile' };
  const wrongNumber = isEmail ? null : validatePhone(dialCode, next);
  if (wrongNumber) return wrongNumber;
  if (next.toLowerCase() !== present.toLowerCase()) return null;
  return { key: isEmail ? 'settings.sameEmail' : 'settings.sameMobile' };
}

const SHORT_NUMBER = 7; // digits; with fewer nothing would be left to hide

export function maskedContact(kind: ContactKind, contact: string): string {
  if (kind === 'mobile') return contact.length < SHORT_NUMBER ? contact : `${contact.slice(0, 4)}****${contact.slice(-2)}`;
  const [name = '', host] = contact.split('@');
  return host === undefined ? contact : `${name.slice(0, 2)}***@${host}`;
}
