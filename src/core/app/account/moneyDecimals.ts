// The decimals to which the worker rounds amounts, read from the settings at each use: a change holds from the next bill on.

import type { EntityRepo } from '../../../contracts/entities.ts';
import { CURRENCY_SETTING, DECIMAL_PLACES_SETTING, moneyDecimalsFor, USUAL_DECIMALS } from '../../../rules/shop/moneyDecimals.ts';
import { settingValueOf } from '../../db/records/settings.ts';
import { noteLoss } from '../../quietly.ts';

export function createMoneyDecimals(
  { entities }: { readonly entities: Pick<EntityRepo, 'getByUuid'> },
  businessId: () => number | null,
): () => number {
  const setting = (name: string) => settingValueOf(entities, businessId(), name);
  return () => {
    try {
      return moneyDecimalsFor(setting(CURRENCY_SETTING), setting(DECIMAL_PLACES_SETTING));
    } catch (error) {
      noteLoss(error);
      return USUAL_DECIMALS; // a sale goes on while the settings can't be read
    }
  };
}
