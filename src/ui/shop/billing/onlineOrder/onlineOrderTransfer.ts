// Puts an order of the online store into the cart, once the products are read and the cart is empty. The server has locked the order for this
// counter; when the order doesn't get into the cart, the lock is released.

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
  /** The order waits while the products that this till lacks are read. */
  readonly isFetching: boolean;
  readonly said: Notice | null;
}

export interface OnlineOrderTransferDesk extends Desk<OnlineOrderTransferView> {
  /** Called whenever the screen's data, the products or `isFetching` change, and when the cart becomes empty or gets its first line. */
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
  let fetchedFor: number | null = null; // goods are fetched once for an order: what is missing then is gone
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
    if (isSame && orderCode?.lineIds && hasLines()) return; // the order is on this bill already, beside another table's goods
    cart.clearCart();
    change({ waiting: { ...order, customer: order.customer ?? (isSame ? customer : null) } }); // a customer who was chosen for it stays
  }

  /** Reads the products again first: one of them may have been added or restocked elsewhere a minute ago. */
  async function fetchFor(order: OnlineOrderCart): Promise<void> {
    fetchedFor = order.onlineOrderId;
    change({ isFetching: true, said: { type: 'info', text: onlineOrdersSaid('openingBill') } });
    await fetchGoods();
    const isOther = hasLines(); // the next customer’s goods were scanned meanwhile
    change({ isFetching: false, ...(isOther && { asked: view().waiting, waiting: null }) });
  }

  function open(order: OnlineOrderCart, shelf: ShopShelf): void {
    change({ waiting: null });
    cart.clearCart(); // a bill without lines may still have a title and a customer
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
