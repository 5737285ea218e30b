// The filters of the ledger history beside its dates. Nothing is loaded before the first search. After it, choosing another source searches
// at once, while another customer waits for the Search button as in the other reports.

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
    /** Counter or online; any other value means all sources. */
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

/** A payment has no source, so every source filter leaves it out. */
export const isFromSource = (row: Pick<LedgerRow, 'orderSource'>, { orderSource }: ReportParams): boolean =>
  orderSource === undefined || row.orderSource === orderSource;
