import { expect, test } from 'vitest';
import { createManualTime } from '../../../../../../test/support/manualTime.ts';
import { readCustomer } from '../../../../../rules/shop/customers/customerRecord.ts';
import { readLedgerEntry } from '../../../../../rules/shop/customers/ledgerRecord.ts';
import { buildLedgerTimeline } from '../../../../../rules/shop/customers/ledgerTimeline.ts';
import { createTranslations, type Translate } from '../../../../locales/translate.ts';
import { accountForPaper } from './account.ts';
import { type StatementPeriod, statementPeriod } from './statement.ts';
import { statementTexts } from './statementTexts.ts';

const { translate } = createTranslations({ loaders: {}, taxMode: () => 'Tax' });
const t = ((key: string, values, own) => translate('en', key, values, own)) as Translate;

// What he owes: 420.10 before December, then 1060.30, 560.30 and -129.55 after the last.
const LEDGER = [
  { serverId: 4, type: 1, amount: 689.85, paymentDate: '2026-12-12' },
  { serverId: 3, type: 'Credit', credit: 500, paymentDate: '2026-12-05' },
  { serverId: 2, type: 2, amount: 640.2, dueReceiptNumber: '10188', paymentDate: '2026-12-02' },
  { serverId: 1, type: 2, debit: 420.1, paymentDate: '2026-11-20' },
].map(readLedgerEntry);
const BALANCE = 129.55;

function statementOf(period: StatementPeriod, entries = LEDGER, balance = BALANCE) {
  const timeline = buildLedgerTimeline(entries, balance, { toDateKey: String, decimals: 2 });
  return statementPeriod(timeline, -balance, 2, period);
}

test.each<[string, StatementPeriod, number, number, readonly number[]]>([
  ['everything', {}, 0, -129.55, [4, 3, 2, 1]],
  ['a month', { fromKey: '2026-12-01', toKey: '2026-12-31' }, 420.1, -129.55, [4, 3, 2]],
  ['until a day', { toKey: '2026-12-05' }, 0, 560.3, [3, 2, 1]],
  ['its bills alone, under the same balances', { fromKey: '2026-12-01', filter: 'bills' }, 420.1, -129.55, [2]],
  ['before the first entry', { fromKey: '2026-01-01', toKey: '2026-01-31' }, 0, 0, []],
  ['after the last one', { fromKey: '2027-01-01' }, -129.55, -129.55, []],
])('a statement has the balances and entries of its period: %s', (_, period, opening, closing, rows) => {
  const statement = statementOf(period);
  expect([statement.opening, statement.closing, statement.rows.map(({ serverId }) => serverId)]).toEqual([
    opening,
    closing,
    rows,
  ]);
});

test('the opening balance and the entries of any month add up to its closing balance', () => {
  let seed = 7;
  const random = (below: number) => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % below;
  };
  const entries = Array.from({ length: 400 }, (_, at) => ({
    serverId: at + 1,
    type: 1 + random(2),
    amount: (1 + random(999_999)) / 100,
    paymentDate: `2026-${String(1 + random(12)).padStart(2, '0')}-${String(1 + random(28)).padStart(2, '0')}`,
  }));
  const ledger = entries.map(readLedgerEntry);
  const paisaOf = (amount: number) => Math.round(amount * 100);
  const owed = entries.reduce((sum, { type, amount }) => sum + (type === 1 ? -1 : 1) * paisaOf(amount), 0);
  for (let month = 1; month <= 12; month += 1) {
    const key = `2026-${String(month).padStart(2, '0')}`;
    const { opening, closing, rows } = statementOf({ fromKey: `${key}-01`, toKey: `${key}-31` }, ledger, -owed / 100);
    let balance = paisaOf(opening);
    for (const { kind, amount, balanceAfter } of rows.toReversed()) {
      balance += (kind === 'in' ? -1 : 1) * paisaOf(amount);
      expect(paisaOf(balanceAfter)).toBe(balance);
    }
    expect([rows.length > 0, paisaOf(closing)]).toEqual([true, balance]);
  }
});

test('the printed statement has a column each for money given and taken, and says who owes a balance', () => {
  const texts = statementTexts(
    { ...statementOf({}), customer: readCustomer({ displayName: 'Meera', mobileNumber: 98450 }) },
    {
      t,
      describe: ({ serverId }) => `No. ${serverId}`,
      formatMoney: (amount) => `₹${amount.toFixed(2)}`,
      taxNumberLabel: 'GSTIN',
    },
  );
  expect(texts).toMatchObject({
    ...{ title: 'Customer statement - Meera', shop: 'Customer statement', shopLines: [], mobile: '98450' },
    ...{
      period: '20 Nov 2026 – 12 Dec 2026',
      opening: { amount: '₹0.00', side: '' },
      closing: { amount: '₹129.55', side: 'to pay' },
    },
  });
  expect(texts.lines.map(({ details, given, taken, balance }) => [details, given, taken, balance.side])).toEqual([
    ['No. 1', '₹420.10', '', 'to receive'],
    ['No. 2', '₹640.20', '', 'to receive'],
    ['No. 3', '', '₹500.00', 'to receive'],
    ['No. 4', '', '₹689.85', 'to pay'],
  ]);
});

test('the statement is printed as the screen shows it when newer entries fail to load within 20 seconds', async () => {
  const time = createManualTime();
  const paper = { timers: time.timers, log: () => undefined };
  const shown = { entries: LEDGER, totalBalance: BALANCE };
  const never = accountForPaper(shown, () => new Promise(() => undefined), paper);
  let printed = false;
  void never.then(() => {
    printed = true;
  });
  await time.advance(19_999);
  expect(printed).toBe(false);
  await time.advance(1);
  expect(await never).toBe(shown);
  expect(await accountForPaper(shown, () => Promise.reject(new Error('no')), paper)).toBe(shown);
  expect(await accountForPaper(shown, async () => ({ entries: [], totalBalance: -5 }), paper)).toEqual({
    entries: [],
    totalBalance: -5,
  });
});
