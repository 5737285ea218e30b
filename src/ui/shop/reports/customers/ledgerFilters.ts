// What the ledger history asks for beside its days. Nothing is asked before the first Search; from then on another source is looked up at once,
// while a customer waits for Search, as he does in the other reports.

import { onlineOrderNoOf, sourceFilterOf, statedOrderSource } from '../../../../rules/shop/billing/orderSource.ts';
import { figuresIn, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import type { ReportDesk, ReportParams } from '../frame/reportDesk.ts';
import { askedCustomer } from './customerOptions.ts';

export const readLedgerRow = (row: JsonRecord) => ({
  ...textsIn(row, 'date', 'reason', 'customerId', 'customerName', 'invoiceNo'),
  ...figuresIn(row, 'credit', 'debit', 'runningBalance'),
  orderSource: statedOrderSource(row),
  onlineOrderNo: onlineOrderNoOf(row),
});
export type LedgerRow = ReturnType<typeof readLedgerRow>;

export function createLedgerFilters({ view, setExtraParams, search }: Pick<ReportDesk, 'view' | 'setExtraParams' | 'search'>) {
  let hasSearched = false;

  function chooseCustomer(customerId: string): void {
    const { customerId: _, ...others } = view().extraParams;
    setExtraParams({ ...others, ...askedCustomer(customerId) });
  }

  return Object.freeze({
    chooseCustomer,
    /** Counter or online; anything else is all. */
    chooseSource(source: string): void {
      const { orderSource, ...others } = view().extraParams;
      const chosen = sourceFilterOf({ orderSource: source });
      if (chosen === (orderSource ?? null)) return;
      setExtraParams(chosen === null ? others : { ...others, orderSource: chosen });
      if (hasSearched) void search();
    },
    noteSearch(): void {
      hasSearched = true;
    },
    clear(): void {
      hasSearched = false;
      setExtraParams({});
    },
  });
}

/** A payment comes from nowhere, and so from none of the sources. */
export const isFromSource = (row: Pick<LedgerRow, 'orderSource'>, { orderSource }: ReportParams): boolean =>
  orderSource === undefined || row.orderSource === orderSource;
