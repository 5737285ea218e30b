// What to buy before it runs out, calculated from recent sales and the present stock.

import { roundMoney } from '../../../src/rules/rounding.ts';
import { STATUS_SALE } from '../../../src/rules/shop/billing/billBody.ts';
import { linesOf } from '../../../src/rules/shop/billing/billParts.ts';
import {
  checkReorderSettings,
  normalizeReorderSettings,
  REORDER_DEFAULTS,
  type ReorderSettings,
} from '../../../src/rules/shop/reports/reorderSettings.ts';
import { type JsonRecord, numberOf, utcStamp } from '../../../src/rules/values.ts';
import { addDays, dayFormatter } from '../../businessDay.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business, Product } from '../../state/records.ts';
import { decimalsOf } from '../../trade/bills.ts';
import { sum, textOf } from '../../values.ts';
import type { Call, Endpoint } from '../endpoint.ts';
import { mayAny } from '../permission.ts';
import { refuse, success } from '../replies.ts';
import { billsByDay } from './billsByDay.ts';

const FEW_SALES = 3;
const DAYS_TO_JUDGE = 14; // a shop whose first bill is more recent has too few sales to judge
const BY_WEIGHT = 1;
const NEEDS = ['ACCESS_REPORT_STOCK_OUT_LOW_STOCK_ALERT'] as const;
const EDIT = ['ACCESS_SETTING_EDIT'] as const;

interface Sold {
  readonly quantity: number;
  readonly count: number;
}

interface Advice {
  readonly reason: 'lowStock' | 'belowAlert' | 'noSales' | 'notEnoughSales';
  readonly toBuy: number;
}

/** Returns null while there is enough in stock. */
function adviceOf(
  { stockInHand, lowStockReminder }: Product,
  perDay: number,
  count: number,
  days: ReorderSettings,
): Advice | null {
  const isBelow = stockInHand <= lowStockReminder;
  const toTwice = 2 * lowStockReminder - stockInHand;
  if (count === 0) return isBelow ? { reason: 'noSales', toBuy: toTwice } : null;
  if (count < FEW_SALES) return isBelow ? { reason: 'notEnoughSales', toBuy: toTwice } : null;
  const isLow = stockInHand <= perDay * (days.leadDays + days.safetyDays);
  if (!isLow && !isBelow) return null;
  const toCover = perDay * (days.leadDays + days.coverDays + days.safetyDays) - stockInHand;
  return { reason: isLow ? 'lowStock' : 'belowAlert', toBuy: toCover };
}

function moneyText(business: Business): (amount: number) => string {
  const currency = business.settings['GENERAL.CURRENCYSYMBOL'] ?? 'INR';
  const digits = decimalsOf(business);
  const format = new Intl.NumberFormat(currency === 'INR' ? 'en-IN' : 'en', {
    style: 'currency',
    currency,
    currencyDisplay: 'narrowSymbol',
    minimumFractionDigits: digits,
    maximumFractionDigits: digits,
  });
  return (amount) => format.format(amount);
}

export function reorderCalls(cloud: Cloud): Endpoint[] {
  function soldSince(business: Business, from: string): ReadonlyMap<string, Sold> {
    const lines = billsByDay(cloud, business, from).flatMap(({ bill }) =>
      linesOf(bill.body).map((line) => ({ line, isSale: bill.status === STATUS_SALE })),
    );
    const byProduct = Map.groupBy(lines, ({ line }) => textOf(line.productUUID).toLowerCase());
    return new Map(
      [...byProduct].map(([uuid, of]) => [
        uuid,
        {
          quantity: sum(of.map(({ line, isSale }) => (isSale ? 1 : -1) * numberOf(line.quantity))),
          count: of.filter(({ isSale }) => isSale).length,
        },
      ]),
    );
  }

  function list({ business, user, at }: Call): JsonRecord {
    const settings = business.reorder ?? REORDER_DEFAULTS;
    const dayOf = dayFormatter(business.timeZone);
    const today = dayOf(at);
    const tracked = cloud.tables.product.all(business.businessId).filter(({ fields }) => fields.trackStock);
    const sold = soldSince(business, addDays(today, 1 - settings.windowDays));
    const amountText = moneyText(business);
    const canSeeCost = mayAny(cloud, user, ['ACCESS_PRODUCT_COST_VIEW']);

    const items = tracked.flatMap(({ id, uuid, fields }) => {
      const { quantity, count } = sold.get(uuid.toLowerCase()) ?? { quantity: 0, count: 0 };
      const perDay = Math.max(0, quantity) / settings.windowDays;
      const advice = adviceOf(fields, perDay, count, settings);
      const steps = fields.soldBy === BY_WEIGHT ? 10 : 1; // of 100 g, or whole pieces
      const suggestQty = Math.ceil(roundMoney((advice?.toBuy ?? 0) * steps, 3)) / steps;
      if (!advice || suggestQty <= 0) return [];
      const estCost = roundMoney(suggestQty * fields.purchasePrice, decimalsOf(business));
      return [
        {
          productId: id,
          title: fields.title,
          unit: business.lists.unit.find((unit) => unit.id === fields.unitId)?.code ?? '',
          stock: fields.stockInHand,
          avgPerDay: roundMoney(perDay, 2),
          daysLeft: perDay === 0 ? null : Math.floor(Math.max(0, fields.stockInHand) / perDay),
          suggestQty,
          reason: advice.reason,
          lowStockAlert: fields.lowStockReminder,
          saleCount: count,
          ...(canSeeCost && { estCost, estCostDisplay: amountText(estCost) }),
        },
      ];
    });
    items.sort((a, b) => (a.daysLeft ?? settings.windowDays) - (b.daysLeft ?? settings.windowDays));

    const firstDay = billsByDay(cloud, business)[0]?.day ?? today;
    const isNew = firstDay > addDays(today, -DAYS_TO_JUDGE);
    return {
      state: tracked.length === 0 ? 'stockOff' : isNew ? 'littleHistory' : items.length === 0 ? 'nothing' : 'ok',
      items,
      settings,
      canSeeCost,
      canEditSettings: mayAny(cloud, user, EDIT),
      ...(canSeeCost && { totalEstCostDisplay: amountText(sum(items.map(({ estCost = 0 }) => estCost))) }),
      generatedAtUtc: utcStamp(at),
    };
  }

  return [
    { method: 'GET', pattern: '/v1/Insights/Reorder', needs: NEEDS, run: (call) => success({ data: list(call) }) },
    {
      method: 'POST',
      pattern: '/v1/Insights/Reorder/settings',
      needs: EDIT,
      run(call) {
        if (checkReorderSettings(call.body)) return refuse('Check the days.', { reason: 'invalidInput' });
        call.business.reorder = normalizeReorderSettings(call.body);
        return success({ data: list(call) });
      },
    },
  ];
}
