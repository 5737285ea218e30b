// The "Validate payment" button: checks the payment lines, saves one bill however often it is pressed, and leads to the receipt.

import type { Log } from '../../../../contracts/log.ts';
import type { Payment } from '../../../../rules/shop/billing/billTotals.ts';
import { debtorProblem } from '../../../../rules/shop/billing/payment/debtor.ts';
import { isLoyaltyPaymentType } from '../../../../rules/shop/billing/payment/paymentTypes.ts';
import { isCreditLine, type PaymentLine, paymentsToSave } from '../../../../rules/shop/billing/payment/tender.ts';
import type { SalesOrderPayload } from '../../../../rules/shop/billing/writeBill.ts';
import type { OrderCode } from '../../../../rules/shop/online/cartOrder.ts';
import type { StockLine } from '../../../../rules/shop/products/stockLimit.ts';
import type { Bill } from '../../../../rules/shop/receipts/billRecord.ts';
import type { BusinessHeader } from '../../../../rules/shop/receipts/businessHeader.ts';
import type { SoldOrder } from '../../../../rules/shop/receipts/receiptOrder.ts';
import { createView, type Shown } from '../../../base/desk.ts';
import type { Said } from '../../../base/said.ts';
import type { BillRefusal } from '../../online/billRefusal.ts';
import { receiptOrderOf, type SoldCart } from './receiptOrder.ts';
import type { SaveSale } from './saveSale.ts';
import type { TenderFigures } from './tenderFigures.ts';
import { tenderProblemSaid } from './tenderPad.ts';

export interface SaleDeskDeps {
  readonly saveSale: SaveSale;
  readonly decimals: () => number;
  readonly log: Log;
}

export interface CartToSell extends SoldCart {
  readonly items: readonly (SoldCart['items'][number] & StockLine)[];
  readonly orderCode: OrderCode | null;
  buildOrderPayload(payments: readonly Payment[]): SalesOrderPayload;
  clearSold(uuid: string): void;
  /** The bill is being saved already, perhaps by a payment screen that was left meanwhile. */
  readonly isSaving: boolean;
  setSaving(isSaving: boolean): void;
}

export interface SaleAtHand {
  readonly cart: CartToSell;
  readonly lines: readonly PaymentLine[];
  readonly figures: TenderFigures;
  readonly business: BusinessHeader | null;
  readonly onComplete: (order: SoldOrder) => void;
}

export interface SaleView {
  readonly creating: boolean;
  readonly problem: Said | null;
  /** The bill's online order can't be billed any more. */
  readonly blocked: BillRefusal | null;
}

export interface SaleDesk extends Shown<SaleView> {
  validateAndCreateOrder(sale: SaleAtHand): Promise<void>;
  /** Called with the next action of the cashier. */
  forgetProblem(): void;
}

/** What the totals don't show: a missing customer, and a payment line without an amount. */
function problemOf({ cart, lines }: SaleAtHand): Said | null {
  const hasCredit = lines.some(isCreditLine);
  const hasPoints = lines.some(({ methodId }) => isLoyaltyPaymentType(methodId));
  const problem = hasCredit || hasPoints ? debtorProblem(cart) : null;
  if (problem === 'unconfirmed') return tenderProblemSaid('payment.confirmOnlineCustomer');
  if (problem === 'nobody') return hasCredit ? 'payment.creditRequiresCustomer' : 'payment.loyaltyRequiresCustomer';
  if (lines.some(({ methodId }) => !methodId)) return 'payment.invalidPaymentMethod';
  return lines.every(({ amount }) => amount > 0) ? null : 'payment.amountGreaterZero';
}

export function createSaleDesk({ saveSale, decimals, log }: SaleDeskDeps): SaleDesk {
  const { change, view, subscribe } = createView<SaleView>({ creating: false, problem: null, blocked: null });
  let isSaved = false; // once true, no press makes another bill, even when the receipt fails

  /** The bill is saved: what fails from here on only goes into the log. */
  function finish(sale: SaleAtHand, uuid: string, saved: Bill): void {
    const { cart, lines, figures, business, onComplete } = sale;
    const { changeDue } = figures;
    const steps = [
      () => onComplete({ ...receiptOrderOf({ saved, lines, changeDue, cart }), buyer: cart.customer, business }),
      () => cart.clearSold(uuid), // last, or the payment screen would still show, with an empty bill
    ];
    for (const step of steps) {
      try {
        step();
      } catch (error) {
        log('sale.notFinished', { uuid, error: String(error) });
      }
    }
  }

  async function create(sale: SaleAtHand): Promise<void> {
    const { cart, lines, figures } = sale;
    const { items, customer, orderCode } = cart;
    const payments = paymentsToSave(lines, figures.changeDue, decimals());
    const bill = cart.buildOrderPayload(payments); // built before the checks: they take time, and the cart may change
    const outcome = await saveSale({ bill, items, customer, credit: figures.credit, orderCode });
    if (outcome.kind === 'refused') change({ problem: outcome.why });
    else if (outcome.kind === 'blocked') change({ blocked: outcome.refusal });
    else {
      isSaved = true;
      finish(sale, bill.uuid, outcome.saved);
    }
  }

  return Object.freeze<SaleDesk>({
    view,
    subscribe,
    async validateAndCreateOrder(sale) {
      if (view().creating || sale.cart.isSaving || isSaved || !sale.figures.canValidatePayment) return;
      const problem = problemOf(sale);
      change({ problem, blocked: null });
      if (problem) return;
      change({ creating: true });
      sale.cart.setSaving(true);
      try {
        await create(sale);
      } catch (error) {
        log('sale.failed', { error: String(error) });
        change({ problem: 'payment.createOrderFailed' });
      } finally {
        change({ creating: false });
        sale.cart.setSaving(false);
      }
    },
    forgetProblem: () => change({ problem: null, blocked: null }),
  });
}
