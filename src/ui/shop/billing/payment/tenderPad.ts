// What a cashier does to the payment lines: choose a payment type, type an amount, tap a note, split the bill. Every action gets the present state
// and returns the next one, which the desk only stores. A refused action says why in `problem` and changes no line.

import { roundMoney } from '../../../../rules/rounding.ts';
import {
  PAYMENT_TYPE_ID_CASH,
  PAYMENT_TYPE_ID_CREDIT,
  PAYMENT_TYPE_ID_LOYALTY,
} from '../../../../rules/shop/billing/billBody.ts';
import {
  type PaymentLine,
  remainingForLine,
  remainingToPay,
  splitIntoLines,
} from '../../../../rules/shop/billing/payment/tender.ts';
import { toFixed } from '../../../base/numbers/digits.ts';
import type { Said } from '../../../base/said.ts';
import { type AmountEntry, type AmountKey, keyedAmount } from '../../../kit/fields/typing/keypadText.ts';
import { paymentSaid } from '../../../locales/features/payment.ts';
import type { PaymentMethodOption } from './paymentMethods.ts';
import { putRestOnMethod } from './restOnMethod.ts';

export interface Tender extends AmountEntry {
  readonly lines: readonly PaymentLine[];
  /** The index of the line that keypad and notes change; null when the next button starts a new line. */
  readonly active: number | null;
  /** The payment type that was chosen last. */
  readonly method: number | null;
  /** The note that is highlighted. */
  readonly note: number | null;
  readonly problem: TenderProblem | null;
  /** Set while the cashier splits the bill by hand: what a new part is called until its payment type is chosen. */
  readonly partLabel: string | null;
  /** The line that was removed last, as long as it can be restored. */
  readonly removed: { readonly line: PaymentLine; readonly index: number } | null;
  /**
   * The money received on each line, by the line's id. It is less than the line's amount when the cashier has only chosen how the rest will be paid.
   * Removed lines stay in here: they can be restored.
   */
  readonly received: Readonly<Record<number, number>>;
  /** What had been received on the active line when it became active: while 430 is typed, 4 and 43 leave a rest, but nobody has paid them. */
  readonly receivedBefore: number;
  /** The parts of an equal split, by the line's id. A guest who pays his part with a bigger note gets change at once. */
  readonly shares: Readonly<Record<number, number>>;
}

export type TenderProblem =
  | 'payment.creditRequiresCustomer'
  | 'payment.confirmOnlineCustomer'
  | 'payment.creditOnce'
  | 'payment.invalidPaymentMethod'
  | 'payment.nothingLeft';

export const tenderProblemSaid = (problem: TenderProblem): Said =>
  problem === 'payment.confirmOnlineCustomer' ? paymentSaid('confirmOnlineCustomer') : problem;

export interface TenderBill {
  readonly total: number;
  readonly decimals: number;
  readonly methods: readonly PaymentMethodOption[];
  readonly hasCustomer: boolean;
  /** The customer came with an online order, and no cashier has confirmed him yet. */
  readonly isCustomerUnchecked: boolean;
  /** The lines that were there when the payment screen opened: their money is already in the drawer. */
  readonly paidBefore: readonly PaymentLine[];
  /** Epoch ms; new lines are numbered by it. */
  readonly now: number;
}

export const NO_TENDER: Tender = Object.freeze({
  lines: [],
  active: null,
  entry: '',
  signs: null,
  method: null,
  note: null,
  problem: null,
  partLabel: null,
  removed: null,
  received: {},
  receivedBefore: 0,
  shares: {},
});

/** `taken`: what was paid before the cashier went back to the bill. */
export const tenderWith = (taken: readonly PaymentLine[]): Tender => ({
  ...NO_TENDER,
  lines: taken,
  received: receivedInFull(taken),
});

const UNNAMED = 'Payment';

/** Two lines of one millisecond, or one that comes back, must not share a number. */
const newIdOf = ({ lines, removed }: Tender, now: number) =>
  Math.max(now, ...[...lines, ...(removed ? [removed.line] : [])].map(({ id }) => id + 1));

/** The payment type whose button is highlighted. None while the active line has none yet, or it would seem to have that of the line before. */
export const litMethodOf = ({ lines, active, method }: Tender): number | null =>
  active !== null && lines[active]?.methodId === null ? null : method;

/** False for an earlier payment that was cleared: the rest may be put on its line. */
const isPaidBefore = ({ paidBefore }: TenderBill, { id, amount }: PaymentLine) =>
  amount > 0 && paidBefore.some((line) => line.id === id);

const takenOf = (lines: readonly PaymentLine[]) => lines.filter(({ methodId, amount }) => methodId !== null && amount > 0);

const receivedInFull = (lines: readonly PaymentLine[]): Tender['received'] =>
  Object.fromEntries(takenOf(lines).map(({ id, amount }) => [id, amount]));

const isPoints = ({ methodId }: PaymentLine) => methodId === PAYMENT_TYPE_ID_LOYALTY;

/** The lines with the money received in place of their amounts. Points count in full. */
const receivedLines = ({ lines, received }: Tender) =>
  lines.map((line) => (isPoints(line) ? line : { ...line, amount: received[line.id] ?? 0 }));

const withoutEntry = { active: null, entry: '', signs: null, note: null };

/** Makes a line the active one, and puts its amount into the field. */
function takeUp(tender: Tender, index: number, { decimals }: Pick<TenderBill, 'decimals'>): Tender {
  const line = tender.lines[index];
  if (!line) return tender;
  const receivedBefore = tender.received[line.id] ?? 0;
  return { ...tender, active: index, entry: toFixed(line.amount, decimals), signs: null, note: null, receivedBefore };
}

/**
 * Changes the amount of the active line. Money that leaves a rest was received: the cashier types it when he has it. With the amount that is the
 * rest, he has only chosen how it will be paid. What was only chosen on other lines doesn't make the rest smaller.
 */
function setAmount(tender: Tender, { total, decimals }: TenderBill, amount: number): Tender {
  const { lines, active, received, receivedBefore } = tender;
  if (active === null || !lines[active]) return tender;
  const line = { ...lines[active], amount };
  const isRest = amount === remainingForLine(lines, active, total, decimals);
  const leavesRest = remainingToPay(receivedLines(tender).with(active, line), total, decimals) > 0;
  const isReceived = leavesRest && !isRest && line.methodId !== null;
  const receivedNow = isReceived ? amount : Math.min(amount, receivedBefore);
  return { ...tender, lines: lines.with(active, line), received: { ...received, [line.id]: receivedNow } };
}

const namesOf = (bill: TenderBill, id: number) => {
  const label = bill.methods.find((method) => method.id === id)?.label ?? '';
  return { methodId: id, method: label || UNNAMED, label };
};

function addLine(tender: Tender, bill: TenderBill, part: Pick<PaymentLine, 'methodId' | 'method' | 'label' | 'amount'>): Tender {
  const line = { id: newIdOf(tender, bill.now), ...part, note: '' };
  return takeUp({ ...tender, lines: [...tender.lines, line], method: part.methodId }, tender.lines.length, bill);
}

function creditProblem({ hasCustomer, isCustomerUnchecked }: TenderBill): TenderProblem | null {
  if (!hasCustomer) return 'payment.creditRequiresCustomer';
  return isCustomerUnchecked ? 'payment.confirmOnlineCustomer' : null;
}

/**
 * Sets the payment type of one part of a split bill: its guest has paid. Then the next part without a type is active. When there is none while the
 * bill is split by hand, the next amount begins one.
 */
function typePart(tender: Tender, bill: TenderBill, index: number, id: number): Tender {
  if (id === PAYMENT_TYPE_ID_CREDIT) {
    const hasCredit = tender.lines.some(({ methodId }) => methodId === PAYMENT_TYPE_ID_CREDIT);
    const problem = creditProblem(bill) ?? (hasCredit ? 'payment.creditOnce' : null);
    if (problem) return { ...tender, problem };
  }
  const part = { ...tender.lines[index]!, ...namesOf(bill, id) };
  const lines = tender.lines.with(index, part);
  const next = lines.findIndex(({ methodId }, at) => at > index && methodId === null);
  const hasRest = remainingToPay(lines, bill.total, bill.decimals) > 0;
  const leavesRest = remainingToPay(takenOf(lines), bill.total, bill.decimals) > 0; // otherwise he may only have chosen how the rest will be paid
  const received = { ...tender.received, [part.id]: leavesRest ? part.amount : 0 };
  const typed = { ...tender, lines, method: id, received };
  if (next >= 0) return takeUp(typed, next, bill);
  return tender.partLabel !== null && hasRest ? { ...typed, ...withoutEntry } : { ...typed, signs: null }; // the next digit replaces the amount
}

/**
 * A second tap on a payment type makes its line active. Lines that were paid before the cashier went back to the bill change only when they are
 * tapped; the rest gets a line of its own. Only credit is added to its old line, because a customer owes one sum.
 */
export function selectPaymentMethod(before: Tender, bill: TenderBill, id: number): Tender {
  const { lines, active } = before;
  const isAtHand = active !== null && lines[active]?.methodId === id;
  const own = isAtHand ? active : lines.findIndex((line) => line.methodId === id && !isPaidBefore(bill, line));
  const tender = { ...before, problem: null };
  if (active !== null && lines[active]?.methodId === null) return typePart(tender, bill, active, id);
  const rest = remainingToPay(lines, bill.total, bill.decimals);
  const owed = id === PAYMENT_TYPE_ID_CREDIT ? lines.findIndex(({ methodId }) => methodId === id) : -1;
  if (rest === 0) {
    const index = own < 0 ? owed : own;
    return index < 0 ? tender : takeUp({ ...tender, method: id }, index, bill);
  }
  const problem = id === PAYMENT_TYPE_ID_CREDIT ? creditProblem(bill) : null;
  if (problem) return { ...tender, method: id, problem };
  if (own >= 0) return selectPaymentLine({ ...tender, method: id }, bill, own);
  if (owed < 0) return addLine(tender, bill, { ...namesOf(bill, id), amount: rest });
  const line = lines[owed]!;
  const grown = { ...line, amount: roundMoney(line.amount + rest, bill.decimals) };
  return takeUp({ ...tender, lines: lines.with(owed, grown), method: id }, owed, bill);
}

/** Starts a line for an amount that comes while none is active. It gets the first payment type, or none when the bill is split by hand. */
function startLine(tender: Tender, bill: TenderBill, amount: number): Tender {
  const [first] = bill.methods;
  if (!first || remainingToPay(tender.lines, bill.total, bill.decimals) === 0) return tender;
  const { partLabel } = tender;
  const names = partLabel === null ? namesOf(bill, first.id) : { methodId: null, method: partLabel, label: partLabel };
  return setAmount(addLine(tender, bill, { ...names, amount }), bill, amount);
}

export function pressNumpadKey(tender: Tender, bill: TenderBill, key: AmountKey): Tender {
  const typed = { ...keyedAmount(tender, key, bill), note: null };
  const { entry } = typed;
  if (tender.active !== null) return { ...setAmount(tender, bill, Number(entry) || 0), ...typed };
  if (entry === '' || key === 'back') return { ...tender, ...withoutEntry };
  const started = startLine(tender, bill, Number(entry) || 0);
  return started === tender ? tender : { ...started, ...typed };
}

/** `amount`: a note, or the exact amount. It replaces what the line had. */
export function selectDenomination(tender: Tender, bill: TenderBill, amount: number): Tender {
  const next = tender.active === null ? startLine(tender, bill, amount) : setAmount(tender, bill, amount);
  return next === tender ? tender : { ...next, entry: toFixed(amount, bill.decimals), signs: null, note: amount };
}

/** A second tap on the active line begins no new payment: an amount typed after it still corrects this one. */
export function selectPaymentLine(tender: Tender, bill: TenderBill, index: number): Tender {
  const taken = takeUp(tender, index, bill);
  return index === tender.active ? { ...taken, receivedBefore: tender.receivedBefore } : taken;
}

export function removePaymentLine(tender: Tender, index: number): Tender {
  const { lines, active } = tender;
  const line = lines[index];
  if (!line) return tender;
  const rest = { ...tender, lines: lines.toSpliced(index, 1), removed: { line, index } };
  if (active === index) return { ...rest, ...withoutEntry };
  return { ...rest, active: active !== null && active > index ? active - 1 : active };
}

export function undoRemovedLine(tender: Tender): Tender {
  const { lines, removed } = tender;
  if (!removed) return tender;
  return { ...tender, ...withoutEntry, lines: lines.toSpliced(removed.index, 0, removed.line), removed: null };
}

/** The removed line can no longer be restored. */
export const forgetRemovedLine = (tender: Tender): Tender => ({ ...tender, removed: null });

/**
 * The next amount begins a part. On a covered bill, the line that has only chosen its payment type makes room for it; parts that still wait for their
 * payment type stay, and the amount changes the active one.
 */
export function splitByHand(tender: Tender, { total, decimals }: TenderBill, label: string): Tender {
  const { lines } = tender;
  const isCovered = remainingToPay(lines, total, decimals) === 0;
  if (isCovered && lines.some(({ methodId }) => methodId === null)) return { ...tender, signs: null };
  const kept = [...lines.filter(isPoints), ...partPayments(tender)];
  const filled = lines.filter(({ amount }) => amount > 0); // an empty line would stop the sale
  return { ...tender, ...withoutEntry, partLabel: label, lines: isCovered ? kept : filled };
}

/**
 * Keeps the paid lines and splits the rest of the bill into equal parts. When the lines already cover the whole bill, the active line counts as
 * unpaid: the cashier has only chosen its payment type, so its amount is split too. `label` names a part until its payment type is chosen.
 */
export function splitEqually(tender: Tender, bill: TenderBill, parts: number, label: string): Tender {
  if (!(parts >= 2)) return tender;
  const { total, decimals, now } = bill;
  const taken = takenOf(tender.lines);
  const atHand = tender.lines[tender.active ?? tender.lines.length - 1];
  const shared = atHand && remainingToPay(taken, total, decimals) === 0 ? [atHand] : [];
  const paid = taken.filter((line) => !shared.includes(line));
  const rest = remainingToPay(paid, total, decimals);
  if (rest === 0) return { ...tender, problem: 'payment.nothingLeft' };
  const names = { label, firstId: newIdOf(tender, now) };
  const split = splitIntoLines(shared, rest, parts, names, decimals);
  const lines = [...paid, ...split];
  const shares = { ...tender.shares, ...Object.fromEntries(split.map(({ id, amount }) => [id, amount])) };
  const untyped = lines.findIndex(({ methodId }) => methodId === null);
  return takeUp({ ...tender, lines, shares, problem: null, partLabel: null, removed: null }, Math.max(0, untyped), bill);
}

export function payRestInCash(tender: Tender, bill: TenderBill): Tender {
  const cash = bill.methods.find(({ id }) => id === PAYMENT_TYPE_ID_CASH);
  if (!cash) return { ...tender, problem: 'payment.invalidPaymentMethod' };
  const isOpen = (line: PaymentLine) => !isPaidBefore(bill, line);
  const placed = putRestOnMethod(tender.lines, bill.total, cash, newIdOf(tender, bill.now), bill.decimals, isOpen);
  if (!placed) return { ...tender, problem: 'payment.nothingLeft' };
  return takeUp({ ...tender, lines: placed.lines, method: cash.id, problem: null }, placed.index, bill);
}

/** Another customer is on the bill: removes the points, which are not his, and what he doesn't owe. */
export function forgetCustomer(tender: Tender): Tender {
  const index = tender.lines.findIndex((line) => isPoints(line) || line.methodId === PAYMENT_TYPE_ID_CREDIT);
  return index < 0 ? { ...tender, removed: null } : forgetCustomer(removePaymentLine(tender, index));
}

/**
 * The payments that stay when the cashier goes back to the bill: the money received, without the change that a guest got on his part of an equal
 * split. Points are left out: they are spent only with the sale, by the customer who is on the bill then.
 */
export function partPayments({ lines, received, shares }: Tender): readonly PaymentLine[] {
  const keptOf = ({ id, methodId, amount }: PaymentLine) => {
    const share = methodId === PAYMENT_TYPE_ID_CASH ? shares[id] : undefined; // only cash gives change
    return Math.min(received[id] ?? 0, amount, share ?? amount); // the split may have made the line smaller than what was received on it
  };
  return takenOf(lines.map((line) => ({ ...line, amount: keptOf(line) }))).filter((line) => !isPoints(line));
}

/** `label`: the name that the cashier sees for points. */
export function payInPoints(tender: Tender, bill: TenderBill, amount: number, label: string): Tender {
  if (!(amount > 0)) return tender;
  const line = { methodId: PAYMENT_TYPE_ID_LOYALTY, method: label, label, amount };
  return addLine({ ...tender, problem: null }, bill, line);
}
