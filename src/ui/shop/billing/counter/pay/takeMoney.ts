// What a cashier does while taking the money for a bill: choose a payment type, type the amount handed over, tap a note, pay in parts. Every action
// gets the present state and returns the next one.

import { roundMoney } from '../../../../../rules/rounding.ts';
import { PAYMENT_TYPE_ID_CASH, PAYMENT_TYPE_ID_CREDIT } from '../../../../../rules/shop/billing/billBody.ts';
import { remainingToPay } from '../../../../../rules/shop/billing/payment/tender.ts';
import type { CountedPayment } from '../../../../base/bills/storedBills.ts';
import { type AmountEntry, type AmountKey, keyedAmount } from '../../../../kit/fields/typing/keypadText.ts';
import { allBy, type BillSum, type CounterMethod, type CounterPaymentSelection, inParts } from './paymentChoice.ts';

export interface Taking extends AmountEntry {
  readonly method: CounterMethod | null;
  readonly isSplit: boolean;
  readonly parts: readonly CountedPayment[];
  /** Credit was chosen, but the bill has no customer. */
  readonly needsCustomer: boolean;
}

export interface BillToPay extends BillSum {
  readonly hasCustomer: boolean;
}

export interface TakingFigures {
  /** What the parts leave to pay. */
  readonly remaining: number;
  readonly entered: number;
  /** The change for the amount that is entered. */
  readonly change: number;
  readonly isShort: boolean;
  /** An amount can be entered. */
  readonly takesAmount: boolean;
  /** The amount can be added as a part. */
  readonly canAdd: boolean;
  readonly isReady: boolean;
}

/** `choice` is null when the bill can't be paid so yet. */
export interface Settled {
  readonly taking: Taking;
  readonly choice: CounterPaymentSelection | null;
}

const isCash = (method: CounterMethod | null) => method?.id === PAYMENT_TYPE_ID_CASH;
const isCredit = (id: number | undefined) => id === PAYMENT_TYPE_ID_CREDIT;

const given = (amount: number) => ({ entry: amount > 0 ? String(amount) : '', signs: null });

/** `parts`: the parts of the bill that were counted before. */
export function startTaking(bill: BillToPay, chosen: number | null, parts: Taking['parts'] = []): Taking {
  const { methods, total } = bill;
  const method = methods.find(({ id }) => id === chosen) ?? methods[0] ?? null;
  const taking = { method, ...given(total), isSplit: parts.length > 0, parts, needsCustomer: false };
  return taking.isSplit ? { ...taking, ...given(takingFigures(taking, bill).remaining) } : taking;
}

export function takingFigures({ method, entry, isSplit, parts }: Taking, bill: BillToPay): TakingFigures {
  const { total, decimals, hasCustomer } = bill;
  const paid = parts.map(({ paymentTypeId, amount }) => ({ methodId: paymentTypeId, amount }));
  const remaining = remainingToPay(paid, total, decimals);
  const entered = Number(entry) || 0;
  const over = isCash(method) ? Math.max(0, roundMoney(entered - remaining, decimals)) : 0;
  const isEnough = !isCash(method) || entered >= total;
  const takesAmount = isSplit ? remaining > 0 : isCash(method);
  return {
    remaining,
    entered,
    change: takesAmount ? over : 0,
    isShort: !isSplit && entered > 0 && !isEnough,
    takesAmount,
    canAdd: isSplit && remaining > 0 && entered > 0,
    isReady: isSplit ? remaining === 0 : isCredit(method?.id) ? hasCustomer : isEnough,
  };
}

export function chooseMethod(taking: Taking, bill: BillToPay, id: number): Taking {
  const method = bill.methods.find((each) => each.id === id);
  if (!method) return taking;
  if (isCredit(id) && !bill.hasCustomer) return { ...taking, needsCustomer: true };
  const chosen = { ...taking, method, needsCustomer: false };
  return taking.isSplit || isCash(method) ? { ...chosen, ...given(takingFigures(taking, bill).remaining) } : chosen;
}

export function pressKey(taking: Taking, bill: BillToPay, key: AmountKey): Taking {
  if (!takingFigures(taking, bill).takesAmount) return taking;
  return { ...taking, ...keyedAmount(taking, key, bill) };
}

/** The note replaces the amount that was entered before. */
export const takeNote = (taking: Taking, note: number): Taking => ({ ...taking, ...given(note) });

export const takeExact = (taking: Taking, bill: BillToPay): Taking => takeNote(taking, takingFigures(taking, bill).remaining);

export const payInParts = (taking: Taking): Taking => ({ ...taking, ...given(0), isSplit: true });

/** Adds the entered amount as a part. Cash above what remains gives change; any other payment type takes just what remains. */
export function addSplitLine(taking: Taking, bill: BillToPay): Taking {
  const { method, parts } = taking;
  const { remaining, entered, canAdd, change } = takingFigures(taking, bill);
  if (!method || !canAdd) return taking;
  if (isCredit(method.id) && !bill.hasCustomer) return { ...taking, needsCustomer: true };
  const amount = Math.min(entered, remaining);
  const part = {
    method: method.name,
    paymentTypeId: method.id,
    amount,
    tendered: roundMoney(amount + change, bill.decimals),
    change,
  };
  return { ...taking, ...given(0), method: bill.methods[0] ?? null, parts: [...parts, part], needsCustomer: false };
}

export const removePart = (taking: Taking, index: number): Taking => ({ ...taking, parts: taking.parts.toSpliced(index, 1) });

/** Changes the payment type of one part and leaves the others; a bill without parts changes as a whole. */
export function payPartBy(
  method: CounterMethod,
  parts: readonly CountedPayment[],
  at: number,
  total: number,
): readonly CountedPayment[] {
  const part = parts.length > 1 ? parts[at] : undefined;
  return part ? parts.toSpliced(at, 1, ...allBy(method, part.amount).payments) : allBy(method, total).payments;
}

export function settle(taking: Taking, bill: BillToPay): Settled {
  const { method, isSplit, parts } = taking;
  const { entered, change, isReady } = takingFigures(taking, bill);
  const isOnCredit = isSplit ? parts.some(({ paymentTypeId }) => isCredit(paymentTypeId)) : isCredit(method?.id);
  if (isOnCredit && !bill.hasCustomer) return { taking: { ...taking, needsCustomer: true }, choice: null };
  if (!isReady || (!isSplit && !method)) return { taking, choice: null };
  if (isSplit) return { taking, choice: inParts(parts, bill.decimals) };
  const whole = allBy(method!, isCash(method) ? entered : bill.total);
  return { taking, choice: { ...whole, payments: whole.payments.map((line) => ({ ...line, change })), change } };
}
