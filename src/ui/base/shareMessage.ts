// The message with which a shopkeeper recommends the program to another one. In India it includes a phone number.

import { digitsOf } from '../../rules/values.ts';
import type { BuildSettings } from './buildSettings.ts';
import { DEFAULT_PHONE_CODE } from './settings/businessSettings.ts';

const PITCH = [
  '*Zelmar POS – billing app for your shop* 🧾', // the stars make it bold in the chat
  'Make a bill in seconds, right from your phone.',
  '',
  '✅ Easy to use, no more paper work',
  '✅ Bills, products, categories, discounts',
  '✅ GST / VAT bills',
  '✅ Bluetooth thermal printer',
  '✅ Reports + multiple stores',
  '🔒 100% safe and secure, automatic backup',
];

export const isIndiaPhoneCode = (phoneCode: string): boolean => ['', DEFAULT_PHONE_CODE].includes(digitsOf(phoneCode));

export function shareAppMessage(build: BuildSettings, phoneCode: string): string {
  const { phoneAppUrl, webAppUrl, supportEmail, supportPhone } = build;
  const inIndia = isIndiaPhoneCode(phoneCode);
  const addresses = [phoneAppUrl && `📲 Android app: ${phoneAppUrl}`, webAppUrl && `💻 On your computer: ${webAppUrl}`];
  const support = [supportEmail, inIndia && supportPhone].filter(Boolean).join(' | ');
  const closing = [inIndia && 'Made with 💚 in India 🇮🇳', support && `Questions? ${support}`];
  return [PITCH, addresses, closing]
    .map((lines) => lines.filter((line) => typeof line === 'string' && (lines === PITCH || line !== '')))
    .filter((lines) => lines.length > 0)
    .map((lines) => lines.join('\n'))
    .join('\n\n');
}
