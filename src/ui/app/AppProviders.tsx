// The contexts that every screen can use, the longest-lived ones outside. Language and sign-in stay when the cashier changes; everything
// inside `SessionScope` is created anew for each sign-in.

import { type ReactNode, useCallback, useMemo } from 'react';
import { ShopProvider, useDates, useMoney, useShop } from '../base/ShopProvider.tsx';
import type { Shop } from '../base/shop.ts';
import type { AmountStyle } from '../kit/base/amountStyle.ts';
import { KitRoot } from '../kit/base/KitRoot.tsx';
import { type Almanac, AlmanacContext } from '../kit/choices/calendar/almanac.tsx';
import { ToastProvider } from '../kit/over/ToastProvider.tsx';
import { LanguageProvider, useLanguage } from '../locales/LanguageProvider.tsx';
import type { Language } from '../locales/language.ts';
import { BluetoothProvider } from '../printing/bluetooth/BluetoothProvider.tsx';
import { AuthProvider, useAuth } from '../session/auth/AuthProvider.tsx';
import { PinLockProvider, useLockScreen } from '../session/lock/PinLockProvider.tsx';
import { AppRoot } from './AppRoot.tsx';
import { leaveStoredBills } from './leaveBills.ts';
import { SessionScope } from './SessionScope.tsx';

export function AppProviders({ language, shop }: { readonly language: Language; readonly shop: Shop }) {
  return (
    <LanguageProvider language={language}>
      <ShopProvider shop={shop}>
        <BluetoothProvider>
          <AuthProvider>
            <SessionScope>
              <ShopLock>
                <ShopKit>
                  <ToastProvider>
                    <AppRoot />
                  </ToastProvider>
                </ShopKit>
              </ShopLock>
            </SessionScope>
          </AuthProvider>
        </BluetoothProvider>
      </ShopProvider>
    </LanguageProvider>
  );
}

/** The PIN lock. A user who has forgotten his PIN can sign out there in spite of open bills, which are held for the next cashier. */
function ShopLock({ children }: { readonly children: ReactNode }) {
  const shop = useShop();
  const { businesses } = useAuth();
  const keepBills = useCallback(() => void leaveStoredBills(shop, businesses), [shop, businesses]);
  return <PinLockProvider onLeave={keepBills}>{children}</PinLockProvider>;
}

/** Gives the kit the language, the money and the dates of this shop. */
function ShopKit({ children }: { readonly children: ReactNode }) {
  const { t, lang, dir } = useLanguage();
  const money = useMoney();
  const dates = useDates();
  const lock = useLockScreen();
  const busyWords = useMemo(() => [t('dashboard.processing'), t('common.loading'), t('dashboard.saving')] as const, [t]);
  const choiceWords = useMemo(
    () => ({
      select: t('dashboard.select'),
      none: t('dashboard.none'),
      typeToSearch: t('dashboard.typeToSearch'),
      noResults: t('dashboard.noResults'),
    }),
    [t],
  );
  const almanac = useMemo<Almanac>(
    () => ({
      language: lang,
      get today() {
        return dates.todayKey(); // read at each use, because the till stays on over midnight
      },
      write: dates.formatDateText,
    }),
    [lang, dates],
  );
  const amountStyle = useMemo<AmountStyle>(
    () => ({ decimals: money.getMoneyDecimals(), point: new Intl.NumberFormat(lang).format(0.5).includes(',') ? ',' : '.' }),
    [lang, money],
  );
  const words = { busyWords, choiceWords };
  return (
    <KitRoot {...lock} {...words} direction={dir} digitGroups={money.digitGroups()} amountStyle={amountStyle}>
      <AlmanacContext value={almanac}>{children}</AlmanacContext>
    </KitRoot>
  );
}
