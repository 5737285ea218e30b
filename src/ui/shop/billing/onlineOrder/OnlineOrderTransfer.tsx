import { useEffect } from 'react';
import { useNotice } from '../../../base/outcome/useNotice.tsx';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { ScreenData } from '../../../base/screenData.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useCart } from '../cart/CartProvider.tsx';
import type { ShopShelf } from '../cart/onlineOrderInCart.ts';
import { HoldFirstQuestion } from './HoldFirstQuestion.tsx';
import { createOnlineOrderTransfer } from './onlineOrderTransfer.ts';

export interface OnlineOrderTransferProps {
  readonly screenData: ScreenData<'billing'>;
  /** Null until the products have loaded; the same object as long as they are the same. */
  readonly shelf: ShopShelf | null;
  readonly fetchGoods: () => Promise<void>;
  /** Puts the bill on the screen aside; false when it stays. */
  readonly holdAtOnce: () => boolean;
  /** There is no place for another bill. */
  readonly isFull?: boolean;
}

/** Puts an order of the online store into the cart, and asks first when another bill is open. */
export function OnlineOrderTransfer({ screenData, shelf, fetchGoods, holdAtOnce, isFull = false }: OnlineOrderTransferProps) {
  const { calls, stock } = useShop();
  const { releaseBillLock } = calls.onlineOrders;
  const cart = useCart();
  const [desk, { asked, isFetching, said }] = useDesk(() =>
    createOnlineOrderTransfer({ cart, holdAtOnce, releaseBillLock, stock, fetchGoods }),
  );
  const isEmpty = cart.items.length === 0;
  // biome-ignore lint/correctness/useExhaustiveDependencies: an order waits for the cart to be empty, and for its goods
  useEffect(() => desk.look(screenData, shelf), [desk, screenData, shelf, isEmpty, isFetching]);
  useNotice(said);
  return asked && <HoldFirstQuestion isFull={isFull} onCancel={desk.letGo} onHold={desk.holdAndContinue} />;
}
