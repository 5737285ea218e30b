import { useEffect, useEffectEvent, useMemo } from 'react';
import { useNotice } from '../../../../base/outcome/useNotice.tsx';
import { useShop } from '../../../../base/ShopProvider.tsx';
import type { ScreenData } from '../../../../base/screenData.ts';
import { useDesk } from '../../../../base/useDesk.tsx';
import { useCart } from '../../cart/CartProvider.tsx';
import { createHeldOnScreen, type HeldOnScreenDesk, type HeldOnScreenView } from './heldOnScreen.ts';

export type HeldOnScreen = HeldOnScreenDesk & HeldOnScreenView;

/**
 * Lets a screen hold bills and open them again; the screen must also show `HeldDialogs`. `onPay` is called once for a held bill that was opened to be
 * paid, and leads to the payment as soon as the screen can.
 */
export function useHeldOnScreen(screenData: ScreenData<'billing'>, onPay: () => void): HeldOnScreen {
  const shop = useShop();
  const cart = useCart();
  const [desk, view] = useDesk(() => createHeldOnScreen({ shop, cart }));
  const pay = useEffectEvent(onPay);

  useEffect(() => desk.resume(screenData), [desk, screenData]);
  useEffect(() => {
    if (!view.isPayWanted) return;
    desk.payBegins();
    pay();
  }, [desk, view.isPayWanted]);
  useNotice(view.said);
  return useMemo(() => ({ ...desk, ...view }), [desk, view]);
}
