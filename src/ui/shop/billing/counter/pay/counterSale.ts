// "Save Bill" and "Save & Print". A saved bill leaves the screen at once, and the next customer's bill may take its place. So one press saves one
// bill, even when the key is held down or pressed twice, and a bill can't change while it is being saved.

import type { Clock } from '../../../../../contracts/clock.ts';
import type { Log } from '../../../../../contracts/log.ts';
import { type DebtorProblem, debtorProblem } from '../../../../../rules/shop/billing/payment/debtor.ts';
import type { Bill } from '../../../../../rules/shop/receipts/billRecord.ts';
import type { ReceiptOrder } from '../../../../../rules/shop/receipts/receiptOrder.ts';
import type { CountedPayment } from '../../../../base/bills/storedBills.ts';
import { createView, type Desk } from '../../../../base/desk.ts';
import type { Said } from '../../../../base/said.ts';
import { paymentSaid } from '../../../../locales/features/payment.ts';
import type { BillRefusal } from '../../../online/billRefusal.ts';
import type { Cart } from '../../cart/cart.ts';
import type { CartView } from '../../cart/cartBill.ts';
import { receiptOrderOf } from '../../payment/receiptOrder.ts';
import type { SaveSale } from '../../payment/saveSale.ts';
import { type CounterMethod, type CounterPaymentSelection, creditIn, hasCredit, payingOf, paymentsOf } from './paymentChoice.ts';

/** The change of the last bill, shown until the next product is added. */
export interface ChangeDueNotice {
  readonly receiptNumber: string;
  readonly total: number;
  readonly tendered: number;
  readonly change: number;
  readonly payments: readonly CountedPayment[];
}

export interface CounterSaleView {
  /** Why the last save failed, until the bill or its payment changes. */
  readonly problem: Said | null;
  readonly notice: ChangeDueNotice | null;
  /** Why the bill's online order can't be billed any more. */
  readonly blocked: BillRefusal | null;
}

export type SaveEnd =
  | { readonly kind: 'saved'; readonly receiptNumber: string }
  /** Nothing was saved. */
  | { readonly kind: 'refused'; readonly why: Said }
  | { readonly kind: 'needsCustomer'; readonly why: Said }
  /** A part of the bill has no payment yet: booked as cash, it might be missing in the drawer. */
  | { readonly kind: 'needsPayment' }
  /** There is nothing to tell, or a dialog tells it. */
  | { readonly kind: 'quiet' };

export interface CounterSaleDeps {
  readonly cart: Pick<Cart, 'view' | 'subscribe' | 'buildOrderPayload' | 'setPayBy' | 'setSaving'>;
  readonly saveSale: SaveSale;
  readonly decimals: () => number;
  readonly clock: Clock;
  readonly log: Log;
}

export interface SaveRequest {
  /** Null: without a receipt. */
  readonly print: ((receipt: ReceiptOrder) => void) | null;
  readonly methods: readonly CounterMethod[];
  /** Takes the saved bill off the screen. True when another customer's bill shows now. */
  readonly finishActiveTab: () => boolean;
}

interface SavedBill {
  readonly saved: Bill;
  readonly paid: CounterPaymentSelection;
  readonly cart: CartView;
}

export interface CounterSale extends Desk<CounterSaleView> {
  /** The choice is stored with the bill, also while that waits in a tab. */
  choose(payments: readonly CountedPayment[]): void;
  saveCounterBill(request: SaveRequest): Promise<SaveEnd>;
  hideChange(): void;
  closeBlocked(): void;
}

const NEXT_BILL_REST_MS = 600; // the second press of a double click must not save the next bill
const NO_CREDIT: Readonly<Record<DebtorProblem, Said>> = {
  nobody: 'counter.customerMandatoryCredit',
  unconfirmed: paymentSaid('confirmOnlineCustomer'),
};
const QUIET: SaveEnd = Object.freeze({ kind: 'quiet' });
const SAID_WITH: readonly (keyof CartView)[] = ['items', 'customer', 'totals', 'payBy'];

function receiptOf({ saved, paid, cart }: SavedBill): ReceiptOrder {
  const lines = paid.payments.map(({ paymentTypeId, method, tendered }, id) => {
    return { id, methodId: paymentTypeId, method, label: method, amount: tendered, note: '' };
  });
  return { ...receiptOrderOf({ saved, lines, changeDue: paid.change, cart }), points: null };
}

export function createCounterSale({ cart, saveSale, decimals, clock, log }: CounterSaleDeps): CounterSale {
  const { view, subscribe, change } = createView<CounterSaleView>({
    problem: null,
    notice: null,
    blocked: null,
  });
  let seen = cart.view();
  let restsUntil = Number.NEGATIVE_INFINITY;

  function look(): void {
    const [before, bill] = [seen, cart.view()];
    seen = bill;
    if (view().problem && SAID_WITH.some((part) => before[part] !== bill[part])) change({ problem: null });
  }

  /** The bill is saved: what fails from here on only goes into the log. */
  function finish(sale: SavedBill, { print, finishActiveTab }: SaveRequest): void {
    const { saved, paid, cart: sold } = sale;
    const { payments, tendered, change: back } = paid;
    try {
      const isStillHere = cart.view().uuid === saved.uuid; // else another bill is in the cart by now
      if (isStillHere && finishActiveTab()) restsUntil = clock.elapsed() + NEXT_BILL_REST_MS;
    } catch (error) {
      log('sale.notFinished', { uuid: saved.uuid, error: String(error) });
    }
    const notice = { receiptNumber: saved.receiptNumber, total: sold.totals.netPrice, tendered, change: back, payments };
    change({ notice });
    print?.(receiptOf(sale));
  }

  async function save(request: SaveRequest, paid: CounterPaymentSelection): Promise<SaveEnd> {
    const sold = cart.view();
    const { items, customer, orderCode } = sold;
    const bill = cart.buildOrderPayload(paymentsOf(paid));
    const outcome = await saveSale({ bill, items, customer, credit: creditIn(paid), orderCode });
    if (outcome.kind === 'saved') {
      const { saved } = outcome;
      finish({ saved, paid, cart: sold }, request);
      return { kind: 'saved', receiptNumber: saved.receiptNumber };
    }
    if (outcome.kind === 'blocked') {
      change({ blocked: outcome.refusal });
      return QUIET;
    }
    change({ problem: outcome.why });
    return outcome;
  }

  return Object.freeze<CounterSale>({
    view,
    subscribe,
    open() {
      look(); // the bill may have changed since this desk was made
      return cart.subscribe(look);
    },
    choose(payments) {
      if (!cart.view().isSaving) cart.setPayBy(payments);
    },
    async saveCounterBill(request) {
      const bill = cart.view();
      if (bill.isSaving || bill.items.length === 0 || clock.elapsed() < restsUntil) return QUIET;
      const { open, ...paid } = payingOf(bill.payBy, {
        total: bill.totals.netPrice,
        decimals: decimals(),
        methods: request.methods,
      });
      if (open > 0) return { kind: 'needsPayment' };
      change({ problem: null, blocked: null });
      const problem = hasCredit(paid) ? debtorProblem(bill) : null;
      if (problem) return { kind: 'needsCustomer', why: NO_CREDIT[problem] };
      cart.setSaving(true);
      try {
        return await save(request, paid);
      } catch (error) {
        log('sale.failed', { error: String(error) });
        const failed: Said = 'counter.paymentFailed';
        change({ problem: failed });
        return { kind: 'refused', why: failed };
      } finally {
        cart.setSaving(false);
      }
    },
    hideChange: () => change({ notice: null }),
    closeBlocked: () => change({ blocked: null }),
  });
}
