// Customers and their ledger in the API's form.

import type { CustomerRecord, LedgerRecord } from '../../src/contracts/records.ts';
import { roundMoney } from '../../src/rules/rounding.ts';
import { numberOf, utcStamp } from '../../src/rules/values.ts';
import type { Cloud } from '../state/cloud.ts';
import { type Stored, Way } from '../state/records.ts';
import { modifiedAt } from '../state/table.ts';
import { pendingOf } from '../trade/bills.ts';
import type { CustomerFigures } from '../trade/customers.ts';

export function customerRow(item: Stored<'customer'>, figures: Readonly<CustomerFigures>): CustomerRecord {
  const { openingPoints, ...fields } = item.fields;
  return {
    serverId: item.id,
    uuid: item.uuid,
    ...fields,
    totalBalance: roundMoney(figures.balance, 3),
    totalSpent: roundMoney(figures.spent, 3),
    totalOrders: figures.orders,
    averageOrder: figures.orders === 0 ? 0 : roundMoney(figures.spent / figures.orders, 3),
    returnsAmount: roundMoney(figures.returned, 3),
    returnsCount: figures.returns,
    lastVisitDate: figures.lastVisitAt === 0 ? null : utcStamp(figures.lastVisitAt),
    loyaltyPoints: roundMoney(openingPoints + figures.points, 2),
    createdDate: utcStamp(item.createdAt),
    modifiedDate: utcStamp(modifiedAt(item)),
  };
}

/** How much of a bill's credit has been paid back; null while nothing has. */
function dueStateOf(bill: Stored<'bill'> | undefined): string | null {
  if (!bill || pendingOf(bill.fields) >= bill.fields.credit) return null;
  if (pendingOf(bill.fields) > 0) return 'partial';
  return bill.fields.creditSettled > 0 ? 'paid' : 'refunded';
}

export function ledgerRow(cloud: Cloud, item: Stored<'ledger'>): LedgerRecord {
  const { fields, businessId } = item;
  const { bill: bills, customer } = cloud.tables;
  const bill = bills.byId(businessId, fields.billId ?? 0);
  const isDue = fields.type === Way.Out;
  const paymentType = cloud.businesses
    .get(businessId)
    ?.lists.customerLedgerPaymentType.find((type) => type.ledgerPaymentTypeId === fields.paymentTypeId);
  const settlements = fields.settlements.flatMap(({ billId, amount }) => {
    const settled = bills.byId(businessId, billId);
    if (!settled) return [];
    return {
      orderUUId: settled.uuid,
      salesOrderId: settled.id,
      receiptNumber: settled.fields.receiptNumber,
      invoiceNo: settled.fields.invoiceNo,
      orderedDate: utcStamp(settled.fields.orderedAt),
      netPrice: numberOf(settled.fields.body.netPrice),
      amount,
      paymentStatus: settled.fields.paymentStatus,
      channelType: settled.fields.body.channelType ?? null,
    };
  });
  return {
    serverId: item.id,
    uuid: item.uuid,
    customerUUId: customer.byId(businessId, fields.customerId)?.uuid ?? null,
    type: fields.type,
    amount: fields.amount,
    credit: isDue ? 0 : fields.amount,
    debit: isDue ? fields.amount : 0,
    paymentDate: fields.paymentDate ?? utcStamp(fields.madeAt),
    createdDate: utcStamp(fields.madeAt),
    modifiedDate: utcStamp(modifiedAt(item)),
    comment: fields.comment,
    createdBy: cloud.users.get(fields.userId)?.userName ?? '',
    paymentTypeId: fields.paymentTypeId,
    ledgerPaymentTypeId: fields.paymentTypeId,
    paymentTypeName: paymentType?.name ?? null,
    dueReceiptNumber: isDue ? (bill?.fields.receiptNumber ?? null) : null,
    dueSalesOrderId: isDue ? (bill?.id ?? null) : null,
    billReceiptNumber: bill?.fields.receiptNumber ?? null,
    billInvoiceNo: bill?.fields.invoiceNo ?? null,
    billPaymentStatus: bill?.fields.paymentStatus ?? null,
    billChannelType: bill?.fields.body.channelType ?? null,
    dueState: isDue ? dueStateOf(bill) : null,
    canDelete: fields.billId === null,
    settlements,
  };
}
