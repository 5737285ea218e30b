import { Keyboard, Menu, RefreshCw, ShoppingCart, Wallet } from 'lucide-react';
import type { Ref } from 'react';
import { IconButton } from '../../../kit/keys/IconButton.tsx';
import { BarButton } from '../../../kit/sell/BarButton.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export interface TopBarProps {
  readonly onMenu: () => void;
  readonly onRefresh: () => void;
  readonly isRefreshing: boolean;
  readonly onCashRegister: () => void;
  readonly onHelp: () => void;
  /** Only in narrow windows, where the bill has no place beside the products. */
  readonly onCart: () => void;
  readonly cartQuantity: number;
  readonly cartKey: Ref<HTMLButtonElement>;
}

/** The centre of the window stays free: there the strip lands that tells what has not uploaded. */
export function TopBar({ onMenu, onRefresh, isRefreshing, onCashRegister, onHelp, onCart, cartQuantity, cartKey }: TopBarProps) {
  const { t } = useLanguage();
  return (
    <header className="top">
      <div>
        <IconButton label={t('billing.menu')} shortcut="F3" onClick={onMenu}>
          <Menu />
        </IconButton>
        <h1>{t('billing.directSale')}</h1>
      </div>
      <div>
        <BarButton
          icon={<RefreshCw className={isRefreshing ? 'spins' : undefined} />}
          text={t(isRefreshing ? 'billing.syncing' : 'billing.syncData')}
          hint={t('billing.refreshMasterData')}
          disabled={isRefreshing}
          onClick={onRefresh}
        />
        <BarButton icon={<Wallet />} text={t('shift.cashRegister')} onClick={onCashRegister} />
        <BarButton icon={<Keyboard />} text={t('billing.help')} hint={t('billing.keyboardShortcuts')} onClick={onHelp} />
        <span className="to-cart">
          <BarButton
            icon={<ShoppingCart />}
            text={t('billing.cart')}
            hint={t('billing.openCart')}
            count={cartQuantity > 0 ? cartQuantity : undefined}
            onClick={onCart}
            ref={cartKey}
          />
        </span>
      </div>
    </header>
  );
}
