// Every sign-out goes through this hook. A user with open bills is told of them first; he finishes them or leaves them to the next cashier.

import { type ReactNode, useState } from 'react';
import { useShop } from '../base/ShopProvider.tsx';
import { ScreenId } from '../base/screenId.ts';
import { HomeLayoutType } from '../base/settings/businessSettings.ts';
import type { Shop } from '../base/shop.ts';
import { sessionEndedOf } from '../base/status/syncStatusStore.ts';
import { useDesktopText } from '../base/useDesktopText.tsx';
import { useSaid } from '../base/useSaid.tsx';
import { ConfirmDialog } from '../kit/over/ConfirmDialog.tsx';
import { useToast } from '../kit/over/ToastProvider.tsx';
import { useLanguage } from '../locales/LanguageProvider.tsx';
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
  /** Null while nothing blocks the sign-out. */
  readonly dialog: ReactNode;
}

const SCREENS = { held: ScreenId.HELD_ORDERS, billing: ScreenId.BILLING, selection: ScreenId.SELECTION };

const ANSWER_MS = 1_500; // short, because the user is waiting

/**
 * Nobody can sign in without the server, so this asks it. The known state may be old: after an outage the server is checked only from time
 * to time, and once it has ended a sign-in, not at all.
 */
async function canSignInAgain({ status, calls, timers }: Pick<Shop, 'status' | 'calls' | 'timers'>): Promise<boolean> {
  if (status.isOnline() && sessionEndedOf(status.getSnapshot()) === null) return true;
  const answers = calls.account.getCountryList().then(
    () => true,
    () => false, // a server that answers with errors can't sign anybody in either
  );
  return Promise.race([answers, new Promise<boolean>((done) => void timers.setTimeout(() => done(false), ANSWER_MS))]);
}

export function useSignOut({ goTo, navigate }: Pick<Navigator, 'goTo' | 'navigate'>): SignOut {
  const shop = useShop();
  const say = useSaid();
  const { showToast } = useToast();
  const { businesses, hasPermission, handleLogout } = useAuth();
  const cart = useCart();
  const { items } = cart;
  const [block, setBlock] = useState<ShownBlock | null>(null);
  const [isWarned, setWarned] = useState(false); // true while the user is warned that nobody can sign in here without internet
  const { t } = useLanguage();
  const { say: sayDesktop } = useDesktopText();
  const isCounterShop = shop.settings.homeLayoutType() === HomeLayoutType.LIST;
  const maySell = hasPermission('ACCESS_POS');
  const isBillOpen = !isCounterShop && items.length > 0; // bills at the counter are counted separately

  /** Puts the open bills on hold. When one would be lost, shows the reason and returns false. */
  function keepsBills(): boolean {
    const problem = leaveBills({ shop, cart, businesses, isCounterShop });
    if (problem) showToast(problem.type, say(problem.text));
    return problem === null;
  }

  async function signOut(): Promise<void> {
    if (await canSignInAgain(shop)) await signOutNow();
    else setWarned(true);
  }
  async function signOutNow(): Promise<void> {
    setWarned(false);
    if (!keepsBills()) return;
    await handleLogout();
    goTo(ScreenId.LOGIN);
  }

  /** Open bills no longer block the sign-out, but items that wait to be uploaded do. */
  function leave(): void {
    setBlock(null);
    const unsent = blockOfSignOut({ shop, businesses, isBillOpen: false, isCounterShop, maySell: false });
    if (!unsent) void signOut();
    else if (keepsBills()) setBlock(unsent);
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
    dialog: block ? (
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
    ) : (
      <ConfirmDialog
        open={isWarned}
        title={t('common.logout')}
        confirm={t('common.logout')}
        cancel={t('common.cancel')}
        onConfirm={() => void signOutNow()}
        onClose={() => setWarned(false)}
      >
        {sayDesktop('desktop.needsInternetSignIn')}
      </ConfirmDialog>
    ),
  };
}
