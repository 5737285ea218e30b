// Reads the settings of a business by name. One database holds several businesses, whose settings have the same names, so the key
// contains the business too: otherwise a refund could be rounded by the rule of another shop. Rows of older versions have only
// the name in their key; they apply to the business that they came from, until its next pull replaces them.

import { Entity, type EntityRepo } from '../../../contracts/entities.ts';
import { parseRecord } from '../../../rules/values.ts';

export const settingKeyOf = (businessId: number | null, name: string) => `setting:${businessId ?? 0}:${name}`;
export const oldSettingKeyOf = (name: string) => `setting:${name}`;

/** The value as the business saved it; null when there is none. */
export function settingValueOf(
  { getByUuid }: Pick<EntityRepo, 'getByUuid'>,
  businessId: number | null,
  name: string,
): string | null {
  const rowUnder = (key: string) => {
    const row = getByUuid(Entity.Setting, key);
    return row?.deleted === 0 && row.businessId === businessId ? row : undefined;
  };
  const row = rowUnder(settingKeyOf(businessId, name)) ?? rowUnder(oldSettingKeyOf(name));
  const { value, settingValue, val } = parseRecord(row?.json);
  const stored = value ?? settingValue ?? val;
  return stored == null ? null : String(stored);
}
