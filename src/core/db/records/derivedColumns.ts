// Lookups by mobile number, barcode, receipt number or shift must not parse a hundred thousand records. So each write
// copies a few values out of the record's json into columns of their own; nothing else ever writes those columns.

import { Entity, InvoiceState } from '../../../contracts/entities.ts';
import type { BillRecord } from '../../../contracts/records.ts';
import type { SqlValue } from '../../../contracts/storageDriver.ts';
import { PaymentStatus } from '../../../rules/shop/billing/billBody.ts';
import type { JsonRecord } from '../../../rules/values.ts';

export interface WriteSide {
  /** Written on this computer and not yet confirmed by the server. */
  readonly local: boolean;
  readonly previousInvoiceState: string | null;
}

interface DerivedColumn {
  readonly name: string;
  readonly read: (json: JsonRecord, side: WriteSide) => SqlValue;
}

/** The value as text; null when it is absent or blank. */
function filled(value: unknown): string | null {
  if (value == null) return null;
  const asText = String(value);
  return asText.trim() === '' ? null : asText;
}

/** The first field that is present decides, even when it is blank. */
function firstOf(...fields: readonly string[]): DerivedColumn['read'] {
  return (json) => {
    const present = fields.find((field) => json[field] != null);
    return present === undefined ? null : filled(json[present]);
  };
}

export function invoiceStateOf(json: BillRecord): InvoiceState {
  if (filled(json.invoiceNo) !== null) return InvoiceState.Issued;
  const status = Number(json.paymentStatus);
  if (status === PaymentStatus.Pending || status === PaymentStatus.PartiallyPaid) return InvoiceState.AwaitingPayment;
  return InvoiceState.PendingUpload;
}

/** A server row with neither an invoice number nor an open payment tells nothing new: the bill keeps the state it had. */
function storedInvoiceState(json: JsonRecord, { local, previousInvoiceState }: WriteSide): string | null {
  const state = invoiceStateOf(json);
  return state !== InvoiceState.PendingUpload || local ? state : previousInvoiceState;
}

const DERIVED: { readonly [entity in Entity]?: readonly DerivedColumn[] } = Object.freeze({
  [Entity.Customer]: [{ name: 'mobile', read: firstOf('mobileNumber', 'mobile', 'phone') }],
  [Entity.Product]: [
    { name: 'name', read: firstOf('title', 'name') },
    { name: 'barcode', read: firstOf('barcode', 'skuCode') },
  ],
  [Entity.SalesOrder]: [
    { name: 'receiptNumber', read: firstOf('receiptNumber') },
    { name: 'invoiceState', read: storedInvoiceState },
    { name: 'shiftUuid', read: firstOf('shiftUUID', 'shiftUuid') },
    { name: 'orderedUtc', read: firstOf('orderedDate', 'orderedUtc') },
  ],
});

export function derivedColumnsOf(entity: Entity): readonly DerivedColumn[] {
  return DERIVED[entity] ?? [];
}
