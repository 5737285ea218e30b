// Papers that the back office prints: a customer's statement and the reorder list, for a shop that works in its own language and
// has a Latin name.

import { readCustomer } from '../../../src/rules/shop/customers/customerRecord.ts';
import { readLedgerEntry } from '../../../src/rules/shop/customers/ledgerRecord.ts';
import { buildLedgerTimeline } from '../../../src/rules/shop/customers/ledgerTimeline.ts';
import { readReorderReply } from '../../../src/rules/shop/reports/reorderReply.ts';
import type { Shop } from '../../../src/ui/base/shop.ts';
import type { LanguageView } from '../../../src/ui/locales/language.ts';
import { statementPeriod } from '../../../src/ui/shop/customers/ledger/statement/statement.ts';
import { type StatementTexts, statementTexts } from '../../../src/ui/shop/customers/ledger/statement/statementTexts.ts';
import type { PrintedReorderList } from '../../../src/ui/shop/reports/stock/reorder/reorderTexts.ts';
import type { ShopTexts } from './shopTexts.ts';

const SHOP = { name: 'Green Mill Café', phone: '+971 4 411 2776', address: '14 Al Muraqqabat St', taxNumber: '100234567800003' };

export function statementOf({ money }: Shop, { t }: LanguageView, texts: ShopTexts): StatementTexts {
  const entries = [
    { serverId: 3, type: 1, amount: 500, paymentDate: '2026-12-05' },
    { serverId: 2, type: 2, amount: 1640.2, paymentDate: '2026-12-02' },
    { serverId: 1, type: 2, amount: 420.1, paymentDate: '2026-11-20' },
  ].map(readLedgerEntry);
  const details = [texts.note, 'UPI', '10188-R'];
  const timeline = buildLedgerTimeline(entries, -1560.3, { toDateKey: String, decimals: 2 });
  const customer = readCustomer({ displayName: 'Farida Khan', mobileNumber: texts.mobile });
  return statementTexts(
    { ...statementPeriod(timeline, 1560.3, 2, {}), customer, business: SHOP },
    {
      t,
      describe: ({ serverId }) => details[Number(serverId) - 1] ?? '',
      formatMoney: money.formatMoneyGrouped,
      taxNumberLabel: 'TRN',
    },
  );
}

export function reorderListOf({ money, dates }: Shop, { t }: LanguageView, texts: ShopTexts): PrintedReorderList {
  const items = [
    { productId: 1, title: texts.rice, unit: 'kg', stock: 3, suggestQty: 7, estCost: 910, estCostDisplay: '₹910.00' },
    { productId: 2, title: 'Basmati (5 kg)', unit: '', stock: 0.5, suggestQty: 12, estCost: 657 },
  ];
  const reply = readReorderReply({ state: 'ok', items, canSeeCost: true, totalEstCostDisplay: '₹1,567.00' });
  if (!reply) throw new Error('There is no list.');
  return { reply, day: dates.formatDate(dates.todayKey()), t, formatMoney: money.formatMoney };
}
