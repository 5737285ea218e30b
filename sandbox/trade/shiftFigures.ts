// The totals of a shift, calculated at each call from its bills, its cash movements and the credit payments that its user took or
// made while it was open.

import type { BillBody, ShiftSummary } from '../../src/contracts/records.ts';
import { roundMoney } from '../../src/rules/rounding.ts';
import { PAYMENT_TYPE_ID_LOYALTY, STATUS_REFUND, STATUS_SALE } from '../../src/rules/shop/billing/billBody.ts';
import { numberOf, recordsOf } from '../../src/rules/values.ts';
import type { Cloud } from '../state/cloud.ts';
import { CASH_TYPE_ID, type Stored, Way } from '../state/records.ts';
import { idOf, sum } from '../values.ts';
import { decimalsOf } from './bills.ts';

const SAME_PAYOUT_MS = 10 * 60_000; // a pay-out to a customer and an equal cash movement within this time count once

interface PaymentTotal {
  readonly paymentTypeId: number;
  readonly paymentTypeName: string;
  totalSaleAmount: number;
  totalRefundAmount: number;
}

interface DueTotal {
  readonly paymentTypeId: number;
  readonly paymentTypeName: string;
  readonly isCash: boolean;
  amount: number;
}

export function billsOfShift(cloud: Cloud, shift: Stored<'shift'>): Stored<'bill'>[] {
  return cloud.tables.bill.where(shift.businessId, 'shiftId', shift.id);
}

export function cashOfShift(cloud: Cloud, shift: Stored<'shift'>): Stored<'cash'>[] {
  return cloud.tables.cash.where(shift.businessId, 'shiftId', shift.id);
}

function paymentTotals(cloud: Cloud, shift: Stored<'shift'>): PaymentTotal[] {
  const totals = new Map<number, PaymentTotal>();
  const add = (paymentTypeId: number, paymentTypeName: string) => {
    const total = { paymentTypeId, paymentTypeName, totalSaleAmount: 0, totalRefundAmount: 0 };
    totals.set(paymentTypeId, total);
    return total;
  };
  for (const { id, fields } of cloud.tables.paymentType.all(shift.businessId)) if (fields.isActive) add(id, fields.name);
  for (const { fields } of billsOfShift(cloud, shift)) {
    for (const payment of recordsOf(fields.body.listOrderPayments)) {
      const id = idOf(payment.paymentTypeId);
      const total = totals.get(id) ?? add(id, cloud.tables.paymentType.byId(shift.businessId, id)?.fields.name ?? '');
      const paid = Math.abs(numberOf(payment.paymentTotal));
      if (fields.status === STATUS_SALE) total.totalSaleAmount += paid;
      else if (fields.status === STATUS_REFUND) total.totalRefundAmount += paid;
    }
  }
  return [...totals.values()].sort((a, b) => a.paymentTypeId - b.paymentTypeId);
}

/** Cash put into and taken out of the drawer, and credit payments through the shift's user. */
function moneyMoved(cloud: Cloud, shift: Stored<'shift'>, decimals: number) {
  const { lists } = cloud.businesses.get(shift.businessId) ?? { lists: null };
  const isOnline = (id: number | null) =>
    lists?.expensesPaymentType.some((type) => type.id === id && /online/i.test(type.name)) ?? false;
  const drawer = cashOfShift(cloud, shift).filter(({ fields }) => !isOnline(fields.paymentTypeId));
  const payouts = drawer.filter(({ fields }) => fields.type === Way.Out);
  let cashIn = sum(drawer.flatMap(({ fields }) => (fields.type === Way.In ? fields.amount : [])));
  let cashOut = sum(payouts.map(({ fields }) => fields.amount));

  const due = new Map<number, DueTotal>();
  const { userId, openedAt, closedAt } = shift.fields;
  for (const { fields } of cloud.tables.ledger.where(shift.businessId, 'userId', userId)) {
    const isDuring = fields.madeAt >= openedAt && fields.madeAt <= (closedAt ?? Infinity);
    // Entries created by a bill moved no money.
    if (!isDuring || fields.billId !== null || fields.paymentTypeId === null) continue;
    const paymentTypeId = fields.paymentTypeId;
    const name = lists?.customerLedgerPaymentType.find((type) => type.ledgerPaymentTypeId === paymentTypeId)?.name ?? '';
    const isCash = paymentTypeId === CASH_TYPE_ID || /cash/i.test(name);
    if (fields.type === Way.In) {
      const total = due.get(paymentTypeId) ?? { paymentTypeId, paymentTypeName: name, isCash, amount: 0 };
      total.amount = roundMoney(total.amount + fields.amount, decimals);
      due.set(paymentTypeId, total);
      if (isCash) cashIn += fields.amount;
    } else if (isCash) {
      const same = payouts.findIndex(
        (payout) =>
          payout.fields.amount === fields.amount &&
          payout.fields.userId === userId &&
          Math.abs(payout.fields.madeAt - fields.madeAt) <= SAME_PAYOUT_MS,
      );
      if (same >= 0) payouts.splice(same, 1);
      else cashOut += fields.amount;
    }
  }
  return { cashIn, cashOut, due: [...due.values()] };
}

export function shiftFigures(cloud: Cloud, shift: Stored<'shift'>): ShiftSummary {
  const business = cloud.businesses.get(shift.businessId);
  const decimals = business ? decimalsOf(business) : 2;
  const rounded = (value: number) => roundMoney(value, decimals);
  const bills = billsOfShift(cloud, shift);
  const sales = bills.filter(({ fields }) => fields.status === STATUS_SALE);
  const refunds = bills.filter(({ fields }) => fields.status === STATUS_REFUND);
  const total = (from: readonly Stored<'bill'>[], name: keyof BillBody) =>
    rounded(sum(from.map(({ fields }) => Math.abs(numberOf(fields.body[name])))));
  const payments = paymentTotals(cloud, shift);
  const cash = payments.find(({ paymentTypeId }) => paymentTypeId === CASH_TYPE_ID);
  const cashPaid = cash?.totalSaleAmount ?? 0;
  const cashRefunded = cash?.totalRefundAmount ?? 0;
  const netOf = (payment: PaymentTotal) => payment.totalSaleAmount - payment.totalRefundAmount;
  const isCard = ({ paymentTypeId }: PaymentTotal) => paymentTypeId !== CASH_TYPE_ID && paymentTypeId !== PAYMENT_TYPE_ID_LOYALTY;
  const { cashIn, cashOut, due } = moneyMoved(cloud, shift, decimals);
  return {
    cashOnStart: shift.fields.cashOnStart,
    totalCashPayment: rounded(cashPaid),
    totalCashRefund: rounded(cashRefunded),
    totalCashIn: rounded(cashIn),
    totalCashOut: rounded(cashOut),
    totalExpectedCashAmount: rounded(shift.fields.cashOnStart + cashPaid + cashIn - cashRefunded - cashOut),
    totalGrossSale: total(sales, 'grossPrice'),
    totalRefund: total(refunds, 'netPrice'),
    totalDiscount: total(sales, 'totalDiscount'),
    totalNetSale: total(sales, 'netPrice'),
    totalTax: total(sales, 'totalTax'),
    totalTendered: rounded(sum(payments.map(netOf))),
    totalCash: rounded(cashPaid - cashRefunded),
    totalCard: rounded(sum(payments.filter(isCard).map(netOf))),
    paymentTypeSummary: payments.map((payment) => ({
      ...payment,
      totalSaleAmount: rounded(payment.totalSaleAmount),
      totalRefundAmount: rounded(payment.totalRefundAmount),
      netAmount: rounded(netOf(payment)),
    })),
    duePaymentSummary: due,
  };
}
