// Every way out of the program leads through here: whoever leaves bills behind is told of them first. He finishes them, or leaves them
// to the next cashier.

import { type ReactNode, useState } from 'react';
import { useShop } from '../base/ShopProvider.tsx';
import { ScreenId } from '../base/screenId.ts';
import { HomeLayoutType } from '../base/settings/businessSettings.ts';
import { useSaid } from '../base/useSaid.tsx';
import { useToast } from '../kit/over/ToastProvider.tsx';
import { useAuth } from '../session/auth/AuthProvider.tsx';
import { SignOutBlockDialog } from '../session/handover/SignOutBlockDialog.tsx';
import { useCart } from '../shop/billing/cart/CartProvider.tsx';
import { leaveBills } from './leaveBills.ts';
import type { Navigator } from './routes/navigator.ts';
import type { SignOutOptions } from './screenProps.ts';
import { blockOfSignOut, ONE_BILL, type ShownBlock } from './signOutBlock.ts';

export interface SignOut {
  requestSignOut(options?: SignOutOptions): void;
  /** After the server has ended the sign-in. */
  signInAgain(): Promise<void>;
  /** Null while nobody is held back. */
  readonly dialog: ReactNode;
}

const SCREENS = { held: ScreenId.HELD_ORDERS, billing: ScreenId.BILLING, selection: ScreenId.SELECTION };

export function useSignOut({ goTo, navigate }: Pick<Navigator, 'goTo' | 'navigate'>): SignOut {
  const shop = useShop();
  const say = useSaid();
  const { showToast } = useToast();
  const { businesses, hasPermission, handleLogout } = useAuth();
  const cart = useCart();
  const { items } = cart;
  const [block, setBlock] = useState<ShownBlock | null>(null);
  const isCounterShop = shop.settings.homeLayoutType() === HomeLayoutType.LIST;
  const maySell = hasPermission('ACCESS_POS');
  const isBillOpen = !isCounterShop && items.length > 0; // the counter's bills are counted where they are kept

  /** False, and said, when one would be lost. */
  function keepsBills(): boolean {
    const problem = leaveBills({ shop, cart, businesses, isCounterShop });
    if (problem) showToast(problem.type, say(problem.text));
    return problem === null;
  }

  async function signOut(): Promise<void> {
    if (!keepsBills()) return;
    await handleLogout();
    goTo(ScreenId.LOGIN);
  }

  /** The bills hold nobody back, what waits to upload does. */
  function leave(): void {
    setBlock(null);
    if (!keepsBills()) return;
    const unsent = blockOfSignOut({ shop, businesses, isBillOpen: false, isCounterShop, maySell: false });
    if (unsent) setBlock(unsent);
    else void signOut();
  }

  return {
    requestSignOut({ currentBillOpen = false } = {}) {
      const isBillOpen = items.length > 0 || currentBillOpen;
      const found = maySell && blockOfSignOut({ shop, businesses, isBillOpen, isCounterShop, maySell });
      if (found) setBlock(found);
      else leave();
    },
    async signInAgain() {
      if (isBillOpen && maySell)
        setBlock(ONE_BILL); // a sign-out would lose it
      else await signOut();
    },
    dialog: block && (
      <SignOutBlockDialog
        count={block.count}
        unsent={block.unsent}
        otherBusiness={block.otherBusiness}
        onClose={() => setBlock(null)}
        onLeave={leave}
        onOpen={() => {
          setBlock(null);
          navigate(SCREENS[block.screen]);
        }}
      />
    ),
  };
}
