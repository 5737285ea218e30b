import { Keyboard, Menu, RefreshCw, ShoppingCart, Wallet } from 'lucide-react';
import { memo, type Ref } from 'react';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { IconButton } from '../../../kit/buttons/IconButton.tsx';
import { BarButton } from '../../../kit/sell/BarButton.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { OnlineOrderDock } from '../../online/watcher/OnlineOrderDock.tsx';
import { useCart } from '../cart/CartProvider.tsx';
import type { BillingDesk } from './billingDesk.ts';

export interface TopBarProps {
  readonly desk: BillingDesk;
  readonly onNavigate: OnNavigate;
  /** Reads everything again. */
  readonly onRefresh: () => void;
  readonly isRefreshing: boolean;
  /** The button that opens the bill in a narrow window. */
  readonly cartButton: Ref<HTMLButtonElement>;
}

/** The middle stays free for the strip that tells what has not been uploaded. A scan doesn't draw this bar again. */
export const TopBar = memo(function TopBar({ desk, onNavigate, onRefresh, isRefreshing, cartButton }: TopBarProps) {
  const { t } = useLanguage();
  return (
    <header className="top">
      <div>
        <IconButton label={t('billing.menu')} shortcut="F3" onClick={desk.toggleMenu}>
          <Menu />
        </IconButton>
        <h1>{t('billing.directSale')}</h1>
        <OnlineOrderDock screen={ScreenId.BILLING} />
      </div>
      <div>
        <BarButton
          icon={<RefreshCw className={isRefreshing ? 'spins' : undefined} />}
          text={t(isRefreshing ? 'billing.syncing' : 'billing.syncData')}
          hint={t('billing.refreshMasterData')}
          disabled={isRefreshing}
          onClick={onRefresh}
        />
        <BarButton icon={<Wallet />} text={t('shift.cashRegister')} onClick={() => onNavigate(ScreenId.SHIFT)} />
        <BarButton
          icon={<Keyboard />}
          text={t('billing.help')}
          hint={t('billing.keyboardShortcuts')}
          onClick={() => desk.ask({ kind: 'shortcuts' })}
        />
        <CartButton onPress={desk.toggleCart} ref={cartButton} />
      </div>
    </header>
  );
});

function CartButton({ onPress, ref }: { readonly onPress: () => void; readonly ref: Ref<HTMLButtonElement> }) {
  const { t } = useLanguage();
  const { totalQuantity } = useCart().totals;
  return (
    <span className="to-cart">
      <BarButton
        icon={<ShoppingCart />}
        text={t('billing.cart')}
        hint={t('billing.openCart')}
        count={totalQuantity > 0 ? totalQuantity : undefined}
        onClick={onPress}
        ref={ref}
      />
    </span>
  );
}
