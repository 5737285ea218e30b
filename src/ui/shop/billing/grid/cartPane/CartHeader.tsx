import { FileText, Pause, Trash2, UserRound, UserRoundCheck } from 'lucide-react';
import { formatQuantity } from '../../../../base/numbers/digits.ts';
import { Count } from '../../../../kit/says/Count.tsx';
import { BarButton } from '../../../../kit/sell/BarButton.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import './cartPane.css';

export interface CartHeaderProps {
  /** Left out when the cashier may not clear the bill. */
  readonly onClearCart?: (() => void) | undefined;
  /** Left out when the shop holds no bills. `onViewHeld` then stays until the last held bill is gone. */
  readonly onHoldOrder?: (() => void) | undefined;
  readonly onViewHeld?: ((heldCount: number) => void) | undefined;
  readonly onSelectCustomer: () => void;
  /** Of the business's held bills. */
  readonly heldCount: number;
  /** The quantities of all lines together. */
  readonly itemCount?: number;
  /** The customer of the bill; only shown as chosen or not. */
  readonly customer: object | null | undefined;
}

export function CartHeader({
  onClearCart,
  onHoldOrder,
  onViewHeld,
  onSelectCustomer,
  heldCount,
  itemCount = 0,
  customer,
}: CartHeaderProps) {
  const { t } = useLanguage();
  const hasItems = itemCount > 0;
  return (
    <header className="cart-head">
      <h2>{t('billing.cart')}</h2>
      <Count count={itemCount} text={formatQuantity(itemCount)} jumps />
      <span className="grow" />
      {onClearCart && (
        <BarButton icon={<Trash2 />} text={t('billing.clear')} hint={t('billing.clearCart')} onClick={onClearCart} />
      )}
      {hasItems && onHoldOrder && (
        <BarButton icon={<Pause />} text={t('common.save')} hint={t('billing.holdOrder')} onClick={onHoldOrder} />
      )}
      {heldCount > 0 && onViewHeld && (
        <BarButton
          icon={<FileText />}
          text={t('billing.open')}
          hint={t('billing.heldInvoices')}
          count={heldCount}
          disabled={hasItems}
          onClick={() => onViewHeld(heldCount)}
        />
      )}
      <BarButton
        icon={customer ? <UserRoundCheck /> : <UserRound />}
        text={t('columns.customer')}
        hint={t(customer ? 'billing.changeCustomer' : 'billing.selectCustomer')}
        done={Boolean(customer)}
        onClick={onSelectCustomer}
      />
    </header>
  );
}
