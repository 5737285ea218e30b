// What follows from the payment lines: what is left to pay, the change, what the customer goes on owing, and whether the bill may be saved.

import { minorUnitsOf, moneyInMinor } from '../../../../rules/rounding.ts';
import { isLoyaltyPaymentType } from '../../../../rules/shop/billing/payment/paymentTypes.ts';
import {
  changeFromCash,
  nonCashExceedsTotal,
  nothingToPay,
  type PaymentLine,
  receivedAndCredit,
  remainingToPay,
} from '../../../../rules/shop/billing/payment/tender.ts';
import { checkRedeemAmount, type LoyaltyRedeemError } from '../../../../rules/shop/customers/loyaltyRedeem.ts';
import type { LoyaltyConfig } from '../../../../rules/shop/customers/loyaltySettings.ts';

export interface CreditSplit {
  readonly kind: 'fullyPaid' | 'paidAndCredit' | 'allCredit';
  readonly paid: number;
  readonly credit: number;
}

export interface TenderFigures {
  readonly remaining: number;
  /** Parts of a split bill that wait for their payment type: counted as paid above, but not taken yet. */
  readonly untyped: number;
  readonly changeDue: number;
  readonly received: number;
  readonly credit: number;
  readonly creditSplit: CreditSplit;
  readonly nonCashOverBill: boolean;
  readonly loyaltyProblem: LoyaltyRedeemError | null;
  readonly canValidatePayment: boolean;
}

export interface TenderBasis {
  readonly total: number;
  readonly decimals: number;
  readonly loyalty: Pick<LoyaltyConfig, 'minRedeem' | 'maxRedeemPercent'>;
  /** The customer's loyalty points; null as long as the server has not told them. */
  readonly loyaltyBalance: number | null;
}

/** How the bill is settled, as the screen says it in one line. Never more than the bill. */
export function creditSplitOf(lines: readonly PaymentLine[], total: number, decimals: unknown): CreditSplit {
  const units = minorUnitsOf(decimals);
  const due = moneyInMinor(total, decimals);
  const credit = Math.min(moneyInMinor(receivedAndCredit(lines, decimals).credit, decimals), Math.max(0, due));
  if (credit === 0) return { kind: 'fullyPaid', paid: due / units, credit: 0 };
  const paid = Math.max(0, due - credit);
  return { kind: paid > 0 ? 'paidAndCredit' : 'allCredit', paid: paid / units, credit: credit / units };
}

export function tenderFiguresOf(lines: readonly PaymentLine[], basis: TenderBasis): TenderFigures {
  const { total, decimals, loyalty, loyaltyBalance } = basis;
  const remaining = remainingToPay(lines, total, decimals);
  const changeDue = changeFromCash(lines, total, decimals);
  const nonCashOverBill = nonCashExceedsTotal(lines, total, decimals);

  function loyaltyProblemOf(): LoyaltyRedeemError | null {
    const line = lines.find(({ methodId }) => isLoyaltyPaymentType(methodId));
    if (!line) return null;
    // The change pays nothing of the bill, so it doesn't reduce what points may pay: a customer can use both points and a bigger note.
    const others = lines.filter((other) => other !== line);
    const amountToPay = remainingToPay([...others, { methodId: null, amount: -changeDue }], total, decimals);
    return checkRedeemAmount(line.amount, { ...loyalty, balance: loyaltyBalance ?? 0, amountToPay, billTotal: total });
  }

  const loyaltyProblem = loyaltyProblemOf();
  const isSettled = remaining === 0 && (lines.length > 0 || nothingToPay(lines, total, decimals));
  const waiting = lines.filter(({ methodId }) => methodId === null);
  return {
    remaining,
    untyped: receivedAndCredit(waiting, decimals).received,
    changeDue,
    ...receivedAndCredit(lines, decimals),
    creditSplit: creditSplitOf(lines, total, decimals),
    nonCashOverBill,
    loyaltyProblem,
    canValidatePayment: isSettled && waiting.length === 0 && !nonCashOverBill && loyaltyProblem === null,
  };
}
