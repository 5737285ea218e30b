// An order of the online store on its way to the bill. It waits for the products and for an empty cart, and it is held on the server against
// other counters: whatever keeps it from getting here lets it go again.

import { isSameOnlineOrder } from '../../../../rules/shop/online/cartOrder.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import type { ShopStock } from '../../../base/products/stock.ts';
import type { Notice } from '../../../base/said.ts';
import type { OnlineOrderCart, ScreenData } from '../../../base/screenData.ts';
import type { ShopCalls } from '../../../base/shop.ts';
import { onlineOrdersSaid } from '../../../locales/features/onlineOrders.ts';
import type { Cart } from '../cart/cart.ts';
import { isShortOf, openOnlineOrderInCart, type ShopShelf } from '../cart/onlineOrderInCart.ts';

export interface OnlineOrderTransferView {
  /** Another bill is on the screen: shall it be held? */
  readonly asked: OnlineOrderCart | null;
  /** Opens as soon as the cart is empty. */
  readonly waiting: OnlineOrderCart | null;
  /** It waits for what this till doesn't know yet. */
  readonly isFetching: boolean;
  readonly said: Notice | null;
}

export interface OnlineOrderTransferDesk extends Desk<OnlineOrderTransferView> {
  /** With every change of what came with the way to the screen, of the products, and of whether the cart is empty or goods are fetched. */
  look(screenData: ScreenData<'billing'>, shelf: ShopShelf | null): void;
  letGo(): void;
  holdAndContinue(): void;
}

export interface OnlineOrderTransferDeps {
  readonly cart: Cart;
  /** Puts the bill on the screen aside. */
  readonly holdAtOnce: () => boolean;
  readonly releaseBillLock: ShopCalls['onlineOrders']['releaseBillLock'];
  readonly stock: Pick<ShopStock, 'isOverStock' | 'unsentStockOut'>;
  /** Reads the goods with what has changed at other tills; never fails. */
  readonly fetchGoods: () => Promise<void>;
}

export function createOnlineOrderTransfer({
  cart,
  holdAtOnce,
  releaseBillLock,
  stock,
  fetchGoods,
}: OnlineOrderTransferDeps): OnlineOrderTransferDesk {
  const { change, view, subscribe } = createView<OnlineOrderTransferView>({
    asked: null,
    waiting: null,
    isFetching: false,
    said: null,
  });
  let fetchedFor: number | null = null; // once for an order: what is missing after that is gone
  const hasLines = () => cart.view().items.length > 0;

  function release(order: OnlineOrderCart | null): void {
    if (order) void releaseBillLock(order.onlineOrderId);
  }

  function receive(order: OnlineOrderCart): void {
    const { orderCode, customer } = cart.view();
    const isSame = isSameOnlineOrder(orderCode, order);
    if (hasLines() && !isSame) {
      change({ asked: order });
      return;
    }
    if (isSame && orderCode?.lineIds && hasLines()) return; // it stands on this bill, beside another table's goods
    cart.clearCart();
    change({ waiting: { ...order, customer: order.customer ?? (isSame ? customer : null) } }); // who was chosen for it stays
  }

  /** Whoever sells online may have made the product, or counted it, a minute ago. */
  async function fetchFor(order: OnlineOrderCart): Promise<void> {
    fetchedFor = order.onlineOrderId;
    change({ isFetching: true, said: { type: 'info', text: onlineOrdersSaid('openingBill') } });
    await fetchGoods();
    const isOther = hasLines(); // the next customer’s goods were scanned meanwhile
    change({ isFetching: false, ...(isOther && { asked: view().waiting, waiting: null }) });
  }

  function open(order: OnlineOrderCart, shelf: ShopShelf): void {
    change({ waiting: null });
    cart.clearCart(); // a bill whose last line was removed has a name and a customer yet
    const { added, missing } = openOnlineOrderInCart(order, shelf, cart);
    const leftOut = (type: Notice['type']): Notice => ({
      type,
      text: onlineOrdersSaid('itemsMissing', { count: missing }),
    });
    if (added === 0) {
      cart.clearCart();
      release(order);
      change({ said: leftOut('error') });
    } else if (missing > 0) {
      change({ said: leftOut('warning') });
    } else {
      change({ said: { type: 'success', text: onlineOrdersSaid('billOpened', { orderNo: order.orderNo ?? '' }) } });
    }
  }

  return Object.freeze<OnlineOrderTransferDesk>({
    view,
    subscribe,
    open: () => () => {
      release(view().asked);
      release(view().waiting);
    },
    look(screenData, shelf) {
      if (!shelf || shelf.products.length === 0) return;
      const { onlineOrderCart } = screenData;
      if (onlineOrderCart && cart.isNews(screenData)) receive(onlineOrderCart);
      const { waiting, isFetching } = view();
      if (!waiting || isFetching || hasLines()) return;
      if (fetchedFor !== waiting.onlineOrderId && isShortOf(waiting, shelf, stock)) void fetchFor(waiting);
      else open(waiting, shelf);
    },
    letGo() {
      release(view().asked);
      change({ asked: null });
    },
    holdAndContinue() {
      change({ asked: null, waiting: view().asked });
      holdAtOnce(); // should it fail, the order waits until the bill is paid or cleared
    },
  });
}
