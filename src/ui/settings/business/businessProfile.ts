// What the head of every receipt says of the shop, and what kind of shop it is. The fields are called as the server calls them when it
// takes them, and when it refuses one.

import type { JsonRecord } from '../../../rules/values.ts';
import { businessTypeIdOf } from '../../base/settings/businessSettings.ts';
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

const words = (value: unknown) => String(value ?? '').trim();

export const businessProfileOf = (business: JsonRecord): BusinessProfile => ({
  name: words(business.businessName),
  phone: words(business.businessPhone),
  tax: words(business.businessTaxNumber),
  address: words(business.businessAddress),
  website: words(business.businessWebSite),
  businessTypeId: businessTypeIdOf(business.businessTypeId),
});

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
