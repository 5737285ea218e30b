// Connects the two desks of the payment screen with the cart, the customer and the shop's settings.

import { useEffect, useMemo, useState } from 'react';
import { PAYMENT_TYPE_ID_CREDIT } from '../../../../rules/shop/billing/billBody.ts';
import { type Customer, isSameCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { maxRedeemAmount } from '../../../../rules/shop/customers/loyaltyRedeem.ts';
import { readLoyaltyConfig } from '../../../../rules/shop/customers/loyaltySettings.ts';
import { needsOnlineCustomerCheck } from '../../../../rules/shop/online/cartOrder.ts';
import type { SoldOrder } from '../../../../rules/shop/receipts/receiptOrder.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useDesk } from '../../../base/useDesk.tsx';
import { useIsOnline } from '../../../base/useIsOnline.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import type { AmountKey } from '../../../kit/fields/typing/keypadText.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { useCart } from '../cart/CartProvider.tsx';
import { useShopData } from '../shopData/ShopDataProvider.tsx';
import { createPaymentDesk } from './paymentDesk.ts';
import { paymentMethodOptionsOf } from './paymentMethods.ts';
import { offersPoints, pointsNameOf, whosePoints } from './pointsOffer.ts';
import { createSaleDesk } from './saleDesk.ts';
import { createSaveSale } from './saveSale.ts';
import { tenderFiguresOf } from './tenderFigures.ts';
import * as pad from './tenderPad.ts';

export function usePayment(onComplete: (order: SoldOrder) => void) {
  const [, lists] = useShopData();
  const { paymentTypes, business } = lists;
  const { t } = useLanguage();
  const say = useSaid();
  const shop = useShop();
  const cart = useCart();
  const { hasPermission } = useAuth();
  const [paidBefore] = useState(cart.taken);
  const methods = useMemo(() => paymentMethodOptionsOf(paymentTypes), [paymentTypes]);
  const [desk, { tender, points }] = useDesk(() =>
    createPaymentDesk({ taken: paidBefore, getCustomer: shop.calls.customers.getCustomer, timers: shop.timers, log: shop.log }),
  );
  const [saleDesk, { creating, problem, blocked }] = useDesk(() => {
    const parts = { decimals: () => shop.money.getMoneyDecimals(), now: shop.clock.now, log: shop.log };
    const { calls, stock, timers } = shop;
    return createSaleDesk({ ...parts, saveSale: createSaveSale({ ...parts, calls, stock, timers }) });
  });

  const { customer, orderCode, totals } = cart;
  const total = totals.netPrice;
  const decimals = shop.money.getMoneyDecimals();
  const loyalty = readLoyaltyConfig(shop.settings.businessSettingsOrEmpty());
  const isCustomerUnchecked = needsOnlineCustomerCheck(orderCode, customer !== null);
  const redeemer = {
    loyalty,
    mayRedeem: hasPermission('ACCESS_LOYALTY_REDEEM'),
    customerServerId: customer?.serverId ?? 0,
    isCustomerUnchecked,
    isOnline: useIsOnline(),
  };
  const askFor = whosePoints(redeemer);
  useEffect(() => void desk.readPoints(askFor), [desk, askFor]);

  const figures = tenderFiguresOf(tender.lines, { total, decimals, loyalty, loyaltyBalance: points });

  /** Runs an action of the cashier. The last problem of the sale is no longer shown after it. */
  const act = (step: (before: pad.Tender, bill: pad.TenderBill) => pad.Tender) => {
    if (saleDesk.view().problem) saleDesk.forgetProblem();
    const hasCustomer = customer !== null;
    const bill = { total, decimals, methods, hasCustomer, isCustomerUnchecked, paidBefore, now: shop.clock.now() };
    desk.act((before) => step(before, bill));
    cart.keepTaken(pad.partPayments(desk.view().tender));
  };
  const figuresProblem = figures.loyaltyProblem ?? (figures.nonCashOverBill ? 'payment.nonCashOverBill' : null);

  const said = problem ?? (tender.problem ? pad.tenderProblemSaid(tender.problem) : figuresProblem);

  return {
    cart,
    lists,
    methods,
    tender,
    figures,
    points,
    total,
    decimals,
    creating: creating || cart.isSaving,
    blocked,
    isCustomerUnchecked,
    offersPoints: offersPoints(redeemer, tender.lines, figures.remaining, points),
    /** Why the amounts don't allow the sale. */
    figuresProblem: figuresProblem && t(figuresProblem),
    /** What the cashier is told. */
    problem: said && say(said),
    needsCustomer: pad.litMethodOf(tender) === PAYMENT_TYPE_ID_CREDIT && customer === null,

    selectMethod: (id: number) => act((before, bill) => pad.selectPaymentMethod(before, bill, id)),
    pressKey: (key: AmountKey) => act((before, bill) => pad.pressNumpadKey(before, bill, key)),
    putBack: (before: pad.Tender) => act(() => before),
    selectNote: (amount: number) => act((before, bill) => pad.selectDenomination(before, bill, amount)),
    selectLine: (index: number) => act((before, bill) => pad.selectPaymentLine(before, bill, index)),
    removeLine: (index: number) => act((before) => pad.removePaymentLine(before, index)),
    undoRemoved: () => act(pad.undoRemovedLine),
    splitByHand: () => act((before, bill) => pad.splitByHand(before, bill, t('payment.chooseType'))),
    splitEqually: (parts: number) => act((before, bill) => pad.splitEqually(before, bill, parts, t('payment.chooseType'))),
    payRestInCash: () => act(pad.payRestInCash),
    redeemLoyalty: () =>
      act((before, bill) => {
        const state = { ...loyalty, balance: points ?? 0, amountToPay: figures.remaining, billTotal: total };
        const name = pointsNameOf(paymentTypes) || t('payment.loyalty');
        return pad.payInPoints(before, bill, maxRedeemAmount(state, decimals), name);
      }),
    setCustomer: (chosen: Customer | null) => {
      cart.setCustomer(chosen);
      act((before) => ({ ...(isSameCustomer(customer, chosen) ? before : pad.forgetCustomer(before)), problem: null }));
    },
    closeBlocked: saleDesk.forgetProblem,
    validate: () => void saleDesk.validateAndCreateOrder({ cart, lines: tender.lines, figures, business, onComplete }),
  };
}
