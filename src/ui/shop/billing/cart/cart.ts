// The cart: the bill that is being made. Every change is stored at once, so that a reload or a power cut loses no line.

import { PAYMENT_TYPE_ID_CREDIT } from '../../../../rules/shop/billing/billBody.ts';
import type { Payment } from '../../../../rules/shop/billing/billTotals.ts';
import { computeCartTotals } from '../../../../rules/shop/billing/cartTotals.ts';
import type { OrderDiscount } from '../../../../rules/shop/billing/linePricing.ts';
import { isLoyaltyPaymentType } from '../../../../rules/shop/billing/payment/paymentTypes.ts';
import { receiptNumberOf } from '../../../../rules/shop/billing/receiptNumber.ts';
import { type SalesOrderPayload, writeBill } from '../../../../rules/shop/billing/writeBill.ts';
import { type Customer, isSameCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import {
  confirmOnlineCustomer,
  isSameOnlineOrder,
  linesWithoutOrder,
  type OrderCode,
} from '../../../../rules/shop/online/cartOrder.ts';
import type { DiningOption } from '../../../../rules/shop/products/optionRecords.ts';
import type {
  BillNumbers,
  BillTerms,
  CartCharge,
  CountedPayment,
  HeldBill,
  HeldLink,
  ItemInputs,
  KeptBill,
} from '../../../base/bills/storedBills.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import type { Shop } from '../../../base/shop.ts';
import {
  type CartDraft,
  type CartView,
  changedCharges,
  EMPTY_CART,
  type LinesAndExtras,
  lineUuidOf,
  standingDiscount,
} from './cartBill.ts';
import { draftOf, dropOtherDrafts, readCartDraft, writeCartDraft } from './cartDrafts.ts';
import { recalculateItem } from './cartItem.ts';
import { createFirstSightGuard } from './firstSight.ts';
import { customHeldTitle } from './heldBillText.ts';
import { UNSENT } from './keptBill.ts';
import { createLineActions, type LineActions } from './lineActions.ts';

export interface CartScope {
  /** Names the draft of this sign-in, which the window keeps. */
  readonly draftTag: string;
  /** Names the draft of the business, which the computer keeps; empty until somebody has signed in to a business. */
  readonly backupTag: string;
}

export interface CartDeps extends CartScope {
  readonly shop: Pick<Shop, 'session' | 'store' | 'settings' | 'money' | 'dates' | 'stock' | 'clock' | 'newUuid' | 'log'> & {
    readonly calls: { readonly orders: Pick<Shop['calls']['orders'], 'getSalesOrder'> };
  };
}

export interface CartActions extends LineActions {
  clearUndo(): void;
  selectLine(id: number | null): void;
  clearCartNotice(): void;
  /** `suggested`: found by the program, so a cashier has yet to confirm him. */
  setCustomer(customer: Customer | null, options?: { readonly suggested?: boolean }): void;
  setDiningOption(option: DiningOption | null): void;
  setOrderNote(note: string): void;
  /** A fixed amount that would leave nothing to pay is dropped. */
  setOrderDiscount(discount: OrderDiscount | null): void;
  setExtraCharges(charges: readonly CartCharge[]): void;
  setHeldBill(link: HeldLink | null): void;
  setOrderCode(code: OrderCode | null): void;
  setPayBy(payments: readonly CountedPayment[]): void;
  setSaving(isSaving: boolean): void;
  /** Remembers what the customer has paid already, until the bill is sold or cleared. */
  keepTaken(payments: CartView['taken']): void;
  clearCart(): void;
  /** Empties the cart: its bill is held now, under this id. */
  putAside(holdId: number): void;
  /** Two held bills were merged: what was paid on `gone` counts for `kept`. */
  joinHeld(kept: Pick<HeldBill, 'holdId' | 'customer'>, gone: Pick<HeldBill, 'holdId' | 'customer'>): void;
  /** True only the first time it gets this record: what a screen was opened with goes into the cart once, even when the screen is shown again. */
  isNews(record: unknown): boolean;
  /** Puts a held bill into the cart. The caller then links the two by `setHeldBill`. */
  restoreHeldOrder(bill: KeptBill & Partial<HeldLink>): void;
  /**
   * The bill as it is sent. It keeps its uuid while its lines stay the same, so that saving it again, even after a restart, makes no second bill.
   * Once it was sent with points, it keeps the uuid whatever changes.
   */
  buildOrderPayload(payments?: readonly Payment[]): SalesOrderPayload;
  /**
   * Called when the online order was cancelled or billed elsewhere: removes its lines and leaves those of other tables. Does nothing when the bill
   * isn't from this order.
   */
  clearOrder(order: Pick<OrderCode, 'onlineOrderId'>): void;
  /** The bill is saved: empties the cart, unless another bill is in it by now. */
  clearSold(uuid: string): void;
}

export type Cart = Desk<CartView> & CartActions;

/** Leaves out what was to go on the first customer's account: the bill has another customer now, who doesn't owe it. */
export const withoutCredit = (taken: CartView['taken']) => taken.filter(({ methodId }) => methodId !== PAYMENT_TYPE_ID_CREDIT);

export function createCart({ shop, draftTag, backupTag }: CartDeps): Cart {
  const { session, store, settings, money, dates, clock, newUuid, calls, log } = shop;
  const decimals = () => money.getMoneyDecimals();
  const withFigures = (items: readonly ItemInputs[]) => items.map((item) => recalculateItem(item, decimals()));

  function withTotals({ items, orderDiscount, extraCharges }: LinesAndExtras): LinesAndExtras & Pick<CartView, 'totals'> {
    const totals = computeCartTotals(items, orderDiscount, extraCharges, settings.roundOffSetting(), decimals());
    const standing = standingDiscount(orderDiscount, totals.fixedDiscountBase, decimals());
    if (standing !== orderDiscount) return withTotals({ items, orderDiscount: standing, extraCharges });
    return { items, orderDiscount, extraCharges, totals };
  }

  if (backupTag !== '') dropOtherDrafts(session, draftTag);
  const draft = readCartDraft(session, draftTag) ?? readCartDraft(store, backupTag) ?? EMPTY_CART;
  const kept: CartDraft = { ...draft, items: withFigures(draft.items) };
  const { change, view, subscribe } = createView<CartView>({
    ...kept,
    ...withTotals(kept),
    selectedLineId: null,
    cartNotice: null,
    isSaving: false,
    taken: [],
    undoLine: null,
  });

  function changeBill(part: Partial<CartView>): void {
    change(part);
    const draft = draftOf(view());
    writeCartDraft(session, draftTag, draft);
    writeCartDraft(store, backupTag, draft);
  }

  function changeLines(part: Partial<CartDraft>, beside: Partial<CartView> = {}): void {
    const isEmptied = part.items?.length === 0;
    const gone = { ...(part.items && UNSENT), ...(isEmptied && { taken: [], sentAs: null, withoutOrder: null }) };
    changeBill({ ...gone, ...part, ...beside, ...withTotals({ ...view(), ...part }) });
  }

  /** What a cashier chooses also goes into `withoutOrder`, the terms that stay when the online order on this bill is cancelled. */
  function chosen(terms: Partial<BillTerms>): Partial<CartDraft> {
    const { withoutOrder } = view();
    return { ...terms, withoutOrder: withoutOrder && { ...withoutOrder, ...terms } };
  }

  const clearCart = () => changeLines(EMPTY_CART, { selectedLineId: null, undoLine: null });

  /** What was paid already on held bills. It is never stored: after a restart nobody knows whether the money was given back. */
  const takenOfHeld = new Map<HeldLink['holdId'], CartView['taken']>();
  const takenOf = (holdId: HeldLink['holdId'] = null) => takenOfHeld.get(holdId) ?? [];

  function clearSold(uuid: string): void {
    if (view().uuid === uuid) clearCart();
  }

  /** Empties the cart when its bill is sold already: a power cut may have come before the sale could empty it. */
  async function dropIfSold(): Promise<void> {
    const { uuid, receiptNumber } = view();
    if (uuid === null) return;
    try {
      const sale = await calls.orders.getSalesOrder(uuid);
      if (!sale || view().uuid !== uuid || view().isSaving) return; // a sale that is being saved empties the cart itself
      const { sentAs, totals } = view();
      if (sentAs && sale.netPrice !== totals.netPrice) return; // the changed bill was sent again under its uuid, and only the first version arrived
      clearCart();
      change({ cartNotice: { key: 'counter.billSaved', number: sale.receiptNumber || (receiptNumber ?? '') } });
    } catch (error) {
      log('cart.notFoundSold', { uuid, error: String(error) }); // the bill stays in the cart
    }
  }

  function newNumbers(orderedAt: number): BillNumbers {
    const random = Number.parseInt(newUuid().slice(0, 4), 16) % 10_000; // a uuid begins with sixteen random bits
    const wallTime = dates.toBusinessParts(new Date(orderedAt));
    return { uuid: newUuid(), receiptNumber: receiptNumberOf(wallTime, orderedAt % 1000, random) };
  }

  function numbersOf(orderedAt: number, goesStraight: boolean): BillNumbers {
    const { uuid, receiptNumber, sentAs } = view();
    const own = uuid !== null && receiptNumber !== null ? { uuid, receiptNumber } : null;
    const numbers = own ?? sentAs ?? newNumbers(orderedAt);
    if (!own || goesStraight) changeBill({ ...numbers, ...(goesStraight && { sentAs: numbers }) }); // stored before the bill is sent
    return numbers;
  }

  const countedBy = () => `${decimals()} ${settings.roundOffSetting()}`;
  let counted = countedBy();

  /** Works out the bill again when the owner has changed decimals or round-off. Other settings leave every line the same object. */
  function recount(): void {
    if (counted === countedBy()) return;
    counted = countedBy();
    change(withTotals({ ...view(), items: withFigures(view().items) }));
  }

  return Object.freeze<Cart>({
    view,
    subscribe,
    open() {
      void dropIfSold();
      return settings.subscribe(recount);
    },
    ...createLineActions({ view, change, changeLines, decimals, shop }),

    clearUndo: () => change({ undoLine: null }),
    selectLine: (selectedLineId) => change({ selectedLineId }),
    clearCartNotice: () => change({ cartNotice: null }),

    setCustomer(customer, { suggested = false } = {}) {
      const { orderCode, customer: before, withoutOrder, taken, undoLine } = view();
      const isOfOrder = isSameCustomer(customer, before) && !isSameCustomer(customer, withoutOrder?.customer ?? null);
      changeBill({
        ...(isOfOrder ? { customer } : chosen({ customer })), // still the order's customer, with more details
        orderCode: customer && !suggested ? confirmOnlineCustomer(orderCode) : orderCode,
        ...(!isSameCustomer(customer, before) && {
          taken: withoutCredit(taken),
          undoLine: undoLine && { ...undoLine, taken: withoutCredit(undoLine.taken) },
        }),
      });
    },
    setDiningOption: (diningOption) => changeBill(chosen({ diningOption })),
    setOrderNote: (orderNote) => changeBill(chosen({ orderNote })),
    setHeldBill: (heldBill) => changeBill({ heldBill }),
    setOrderCode: (orderCode) => changeBill({ orderCode }),
    setPayBy: (payBy) => changeBill({ payBy }),
    setOrderDiscount: (orderDiscount) => changeLines(chosen({ orderDiscount })),
    setExtraCharges(extraCharges) {
      const { withoutOrder, extraCharges: before } = view();
      const others = withoutOrder && {
        ...withoutOrder,
        extraCharges: changedCharges(withoutOrder.extraCharges, before, extraCharges),
      };
      changeLines({ extraCharges, withoutOrder: others });
    },

    setSaving: (isSaving) => change({ isSaving }),
    keepTaken(taken) {
      if (view().items.length > 0) change({ taken }); // the last key press may arrive after the sale
    },
    isNews: createFirstSightGuard(),
    clearCart,
    putAside(holdId) {
      takenOfHeld.set(holdId, view().taken);
      clearCart();
    },
    joinHeld(kept, gone) {
      const others = takenOf(gone.holdId);
      const isInHisName = kept.customer === null || isSameCustomer(kept.customer, gone.customer);
      takenOfHeld.set(kept.holdId, [...takenOf(kept.holdId), ...(isInHisName ? others : withoutCredit(others))]);
    },
    clearOrder(order) {
      const { items, customer, orderCode, withoutOrder, payBy, taken } = view();
      if (!isSameOnlineOrder(orderCode, order)) return;
      const others = linesWithoutOrder(items, orderCode);
      if (others.length === 0) return clearCart();
      changeLines({ ...withoutOrder, items: others, orderCode: null, withoutOrder: null });
      if (isSameCustomer(customer, view().customer)) return;
      changeBill({
        payBy: payBy.filter(({ paymentTypeId }) => paymentTypeId !== PAYMENT_TYPE_ID_CREDIT),
        taken: withoutCredit(taken),
      });
    },
    clearSold,
    restoreHeldOrder(held) {
      const { customer, diningOption, orderNote, orderDiscount, extraCharges, orderCode, payBy } = held;
      const { withoutOrder, uuid, receiptNumber, sentAs } = held;
      const bill: Omit<CartDraft, 'heldBill'> = {
        items: withFigures(held.items),
        customer,
        diningOption,
        orderNote,
        orderTitle: customHeldTitle(held),
        orderDiscount,
        extraCharges,
        orderCode,
        withoutOrder,
        payBy,
        uuid,
        receiptNumber,
        sentAs,
      };
      changeLines(bill, { selectedLineId: null, undoLine: null, taken: takenOf(held.holdId) });
      void dropIfSold();
    },

    buildOrderPayload(payments = []) {
      const { totals, customer, diningOption, orderTitle, orderNote, orderCode } = view();
      const orderedAt = clock.now();
      const hasPoints = payments.some(({ paymentTypeId }) => isLoyaltyPaymentType(paymentTypeId));
      const numbers = numbersOf(orderedAt, hasPoints);
      return writeBill({
        ...numbers,
        totals,
        payments,
        decimals: decimals(),
        lineUuid: (index) => lineUuidOf(numbers.uuid, index),
        orderedAt,
        customer,
        diningOption: settings.isDiningOptionEnabled() ? diningOption : null,
        title: orderTitle,
        note: orderNote,
        onlineOrderId: orderCode?.onlineOrderId,
      });
    },
  });
}
