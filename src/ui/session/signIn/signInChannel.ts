// One-time codes go to phones of one country only; everybody else gets them by e-mail.

import { DEFAULT_PHONE_CODE } from '../../base/settings/businessSettings.ts';

const MOBILE_DIGITS_DEFAULT_CODE = 10;
const MOBILE_DIGITS_MAX = 15; // the longest number in the world

export const getsCodeByPhone = (dialCode: string): boolean => dialCode === DEFAULT_PHONE_CODE;

/** The largest number of digits in a mobile number. */
export const longestNumber = (dialCode: string): number =>
  dialCode === DEFAULT_PHONE_CODE ? MOBILE_DIGITS_DEFAULT_CODE : MOBILE_DIGITS_MAX;
