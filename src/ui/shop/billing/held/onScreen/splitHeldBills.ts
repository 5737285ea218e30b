// The list of held bills after the bill on the screen was split between guests. The parts of a bill with a title stay together under
// letters: 5-A, 5-B.

import { linesWithoutOrder } from '../../../../../rules/shop/online/cartOrder.ts';
import { type HeldBill, type HeldLink, readHeldBill } from '../../../../base/bills/storedBills.ts';
import { type CartView, EMPTY_CART } from '../../cart/cartBill.ts';
import { inputsOf } from '../../cart/cartItem.ts';
import { UNSENT } from '../../cart/keptBill.ts';
import { heldBillOf, isHeldAs, NO_LINK } from '../heldBill.ts';
import { heldBillTotal, type SplitPlan } from '../split/planSplitBills.ts';
import { allocateBillLetters, newSplitGroupId, nextHoldId } from '../tableBills.ts';

export interface SplitToHold {
  readonly bills: readonly HeldBill[];
  readonly bill: CartView;
  readonly link: HeldLink;
  readonly plan: SplitPlan;
  readonly partTitle: (number: number) => string;
  readonly now: number;
  readonly newUuid: () => string;
  readonly roundOff: unknown;
  readonly decimals: number;
}

/** The customer, the dining option and the note of a part: the table's own ones when nothing in it came with the online order. */
export function nameOfPart(
  { items }: SplitPlan['kept'],
  bill: CartView,
): Pick<CartView, 'customer' | 'diningOption' | 'orderNote'> {
  const isOthers = linesWithoutOrder(items, bill.orderCode).length === items.length;
  return (isOthers && bill.withoutOrder) || bill;
}

export function splitHeldBills(split: SplitToHold): { readonly bills: readonly HeldBill[]; readonly link: HeldLink } {
  const { bills, bill, link, plan, partTitle, now, newUuid, roundOff, decimals } = split;
  const { kept, newBills } = plan;
  const totalOf = (part: SplitPlan['kept']) => heldBillTotal(part, roundOff, decimals);
  const title = (link.title || bill.orderTitle).trim();
  const isOwn = isHeldAs(link.holdId);

  const splitGroup = title === '' ? null : (link.splitGroup ?? newSplitGroupId(now, newUuid));
  const others = bills.filter((held) => held.splitGroup === splitGroup && !isOwn(held));
  const letters = allocateBillLetters(
    link.billLetter,
    others.map(({ billLetter }) => billLetter),
    newBills.length,
  );
  const own: HeldLink =
    splitGroup === null ? link : { ...link, title: link.title || bill.orderTitle, splitGroup, billLetter: letters.kept };

  const numbered = [...bills, link]; // the bill on the screen is in no list, but its number is taken

  const parts = newBills.map((part, at): HeldBill => {
    const { customer, diningOption, orderNote } = nameOfPart(part, bill);
    const name: HeldLink = {
      ...NO_LINK,
      holdId: nextHoldId(numbered, now, at),
      title: title || partTitle(part.bill + 1),
      splitGroup,
      billLetter: splitGroup === null ? null : (letters.added[at] ?? null),
    };
    return heldBillOf(
      { ...EMPTY_CART, customer, diningOption, orderNote, ...part, totals: { netPrice: totalOf(part) } },
      name,
      now,
    );
  });
  const stays = {
    ...UNSENT,
    ...(own.splitGroup !== null && { splitGroup: own.splitGroup, billLetter: own.billLetter }),
    items: kept.items.map(inputsOf),
    orderDiscount: kept.orderDiscount,
    extraCharges: kept.extraCharges,
    total: totalOf(kept),
  };
  return {
    bills: [...bills.map((held) => (isOwn(held) ? readHeldBill({ ...held.record, ...stays }) : held)), ...parts],
    link: own,
  };
}
