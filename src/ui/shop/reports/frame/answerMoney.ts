// Whose money the amounts of an answer are. Another shop of the owner may have another currency, and two currencies have no sum.

import { currencyCodeOf } from '../../../../rules/shop/moneyDecimals.ts';
import { recordsOf } from '../../../../rules/values.ts';
import type { ShopMoney } from '../../../base/money.ts';
import type { ReportRow } from './reportDesk.ts';

/** An old server names no currency: then it is taken for this shop's own. */
export const moneyOf = (own: ShopMoney, answer: ReportRow): ShopMoney => (answer.currencySymbol == null ? own : own.of(answer));

export function hasSeveralCurrencies({ byBusiness }: ReportRow): boolean {
  const told = recordsOf(byBusiness).flatMap(({ currencySymbol }) =>
    currencySymbol == null ? [] : currencyCodeOf(currencySymbol),
  );
  return new Set(told).size > 1;
}
