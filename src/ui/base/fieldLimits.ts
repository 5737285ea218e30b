// Length limits of fields that appear in more than one form.

import { DEFAULT_PHONE_CODE } from './settings/businessSettings.ts';

export const EMAIL_MAX_LENGTH = 128;
export const BUSINESS_EMAIL_MAX = 255;

/** The number of digits in a mobile number, without its dial code. */
export const mobileDigits = (dialCode: string): number => (dialCode === DEFAULT_PHONE_CODE ? 10 : 15);
