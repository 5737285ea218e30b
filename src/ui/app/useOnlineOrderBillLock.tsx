import { useEffect } from 'react';
import type { OnlineOrderCalls } from '../base/api/onlineOrders.ts';
import { useShop } from '../base/ShopProvider.tsx';
import type { HandedOver } from '../base/screenData.ts';
import { ScreenId } from '../base/screenId.ts';
import { useDesk } from '../base/useDesk.tsx';
import { useCart } from '../shop/billing/cart/CartProvider.tsx';
import { createBillLock } from '../shop/online/billLock.ts';
import { createOrderPage } from '../shop/online/browser/orderPage.ts';

const BILL_LOCK_SCREENS: readonly string[] = [
  ScreenId.BILLING,
  ScreenId.COUNTER_BILLING,
  ScreenId.PAYMENT,
  ScreenId.CUSTOMER_SELECT,
  ScreenId.HELD_ORDERS,
];

/** The inbox locks an order for the billing screen. This unlocks it when the billing screen is never opened. */
export function releaseOrderIn(
  { onlineOrderCart }: HandedOver,
  { releaseBillLock }: Pick<OnlineOrderCalls, 'releaseBillLock'>,
): void {
  if (onlineOrderCart) void releaseBillLock(onlineOrderCart.onlineOrderId);
}

/** Keeps the online order on the current bill locked for this counter. */
export function useOnlineOrderBillLock(screen: string): void {
  const { calls, events, status, timers, log } = useShop();
  const { orderCode } = useCart();
  const [lock] = useDesk(() => createBillLock({ calls: calls.onlineOrders, page: createOrderPage(window, status), timers, log }));
  const id = (BILL_LOCK_SCREENS.includes(screen) && orderCode?.onlineOrderId) || null;
  useEffect(() => lock.hold(id), [lock, id]);
  useEffect(() => events.on('zelmar:online-order-billed', ({ onlineOrderId }) => lock.billed(onlineOrderId)), [events, lock]);
}
