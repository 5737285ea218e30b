import { isEmailAddress } from '../../base/emailAddress.ts';
import { validatePhone, type WrongAnswer } from '../../base/phone/validatePhone.ts';

export interface NewShop {
  readonly name: string;
  readonly typeId: number | null;
  readonly email: string;
  readonly mobile: string;
}

export interface WrongField extends WrongAnswer {
  readonly field: string;
}

export const BUSINESS_NAME_MIN = 2;
export const BUSINESS_NAME_MAX = 64;
export const SHOP_EMAIL_MAX = 255;

/** The first field with a mistake; null when the form can be sent. */
export function validateBusinessForm({ name, typeId, email, mobile }: NewShop, phoneCode: string): WrongField | null {
  const [shop, address] = [name.trim(), email.trim()];
  if (shop === '') return { field: 'businessName', key: 'auth.businessNameRequired' };
  if (shop.length < BUSINESS_NAME_MIN || shop.length > BUSINESS_NAME_MAX) {
    return { field: 'businessName', key: 'auth.businessNameLength', values: { min: BUSINESS_NAME_MIN, max: BUSINESS_NAME_MAX } };
  }
  if (typeId === null) return { field: 'businessTypeId', key: 'settings.businessTypeRequired' };
  if (address === '') return { field: 'businessEmail', key: 'auth.businessEmailRequired' };
  if (address.length > SHOP_EMAIL_MAX || !isEmailAddress(address)) return { field: 'businessEmail', key: 'auth.invalidEmail' };
  const wrong = validatePhone(phoneCode, mobile);
  if (!wrong) return null;
  const isMissing = wrong.key === 'customers.mobileRequired';
  return { field: 'businessPhone', ...(isMissing ? { key: 'auth.businessMobileRequired' } : wrong) };
}
