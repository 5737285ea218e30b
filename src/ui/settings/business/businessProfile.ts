// The data about the shop at the top of every receipt, and the type of the shop. The fields have the names that the server uses, also in
// its refusals.

import type { BusinessDetail } from '../../../rules/shop/receipts/businessHeader.ts';
import type { TextKey } from '../../locales/english/dictionary.ts';

export interface BusinessProfile {
  readonly name: string;
  readonly phone: string;
  readonly tax: string;
  readonly address: string;
  readonly website: string;
  /** Null while none is chosen. */
  readonly businessTypeId: number | null;
}

export type ProfileField = keyof BusinessProfile;

/** In characters. */
export const PROFILE_LIMITS = Object.freeze({ name: 64, phone: 15, tax: 255, address: 255, website: 500 });

export const businessProfileOf = ({
  name,
  phone,
  taxNumber,
  address,
  website,
  businessTypeId,
}: BusinessDetail): BusinessProfile => ({ name, phone, tax: taxNumber, address, website, businessTypeId });

export const trimmedProfile = ({ name, phone, tax, address, website, businessTypeId }: BusinessProfile): BusinessProfile => ({
  name: name.trim(),
  phone: phone.trim(),
  tax: tax.trim(),
  address: address.trim(),
  website: website.trim(),
  businessTypeId,
});

export interface MissingAnswer {
  readonly field: ProfileField;
  readonly text: TextKey;
}

export function missingAnswers({ name, businessTypeId }: BusinessProfile): readonly MissingAnswer[] {
  return [
    ...(name.trim() === '' ? [{ field: 'name', text: 'settings.businessNameRequired' } as const] : []),
    ...(businessTypeId === null ? [{ field: 'businessTypeId', text: 'settings.businessTypeRequired' } as const] : []),
  ];
}
