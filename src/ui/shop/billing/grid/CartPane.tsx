import type { ReactNode, Ref } from 'react';
import { useMoney, useShop } from '../../../base/ShopProvider.tsx';
import { CloseButton } from '../../../kit/buttons/CloseButton.tsx';
import type { CartLinesProps } from '../../../kit/sell/CartLines.tsx';
import { PayButton } from '../../../kit/sell/PayButton.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useCart } from '../cart/CartProvider.tsx';
import type { useGuardedCartActions } from '../cart/useGuardedCart.tsx';
import { UndoRemoveToast } from '../dialogs/UndoRemoveToast.tsx';
import type { HeldOnScreen } from '../held/onScreen/useHeldOnScreen.tsx';
import { canSplitBill } from '../held/split/splitBill.ts';
import type { ShopLists } from '../shopData/shopLists.ts';
import { BillBadges } from './BillBadges.tsx';
import type { BillingDesk } from './billingDesk.ts';
import { CustomerBar } from './CustomerBar.tsx';
import { CartHeader } from './cartPane/CartHeader.tsx';
import { CartList } from './cartPane/CartList.tsx';
import { CartTotalsPanel } from './cartPane/CartTotalsPanel.tsx';
import type { BillingDisplaySettings } from './displaySettings.ts';

export interface CartPaneProps {
  readonly desk: BillingDesk;
  /** The cart as this cashier may change it. */
  readonly bill: ReturnType<typeof useGuardedCartActions>;
  readonly held: HeldOnScreen;
  readonly lists: ShopLists;
  readonly displaySettings: BillingDisplaySettings;
  readonly onViewHeld: () => void;
  readonly onPay: () => void;
  /** True while something covers the bill. */
  readonly inert: boolean;
  readonly ref: Ref<HTMLElement>;
  readonly customerButton: Ref<HTMLButtonElement>;
  /** The badge and the button of an online order. */
  readonly children?: ReactNode;
}

const densityOf = (display: string): CartLinesProps['density'] =>
  display === 'comfort' || display === 'compact' ? display : 'detailed';

/** The bill. Only its lines scroll; everything else keeps its place. */
export function CartPane({
  desk,
  bill,
  held,
  lists,
  displaySettings,
  onViewHeld,
  onPay,
  inert,
  ref,
  customerButton,
  children,
}: CartPaneProps) {
  const { t } = useLanguage();
  const { settings, display } = useShop();
  const money = useMoney();
  const { items, totals, customer, setCustomer, selectedLineId, orderDiscount, extraCharges } = useCart();
  const { canRemoveLine, canDiscount } = bill.rights;
  const keepsBills = settings.isSaveOrderEnabled();
  const choose = () => desk.ask({ kind: 'customer' });
  return (
    <aside className="cart" ref={ref} inert={inert}>
      <CloseButton className="away" label={t('billing.openCart')} onClick={desk.toggleCart} />
      <CartHeader
        onClearCart={canRemoveLine ? () => bill.clearCartByUser(held.clear) : undefined}
        onHoldOrder={keepsBills ? held.hold : undefined}
        onViewHeld={keepsBills || held.heldCount > 0 ? onViewHeld : undefined}
        onSelectCustomer={choose}
        heldCount={held.heldCount}
        itemCount={totals.totalQuantity}
        customer={customer}
      />
      <CustomerBar customer={customer} chooseButton={customerButton} onChoose={choose} onRemove={() => setCustomer(null)} />
      <CartList
        items={items}
        selectedLineId={selectedLineId}
        onSelectLine={desk.editLine}
        onRemoveItem={canRemoveLine ? bill.removeItem : undefined}
        displaySettings={displaySettings}
        gstLines={totals.gstLines}
        density={densityOf(display.getCartDisplay())}
      />
      <UndoRemoveToast inPlace />
      <BillBadges
        lists={lists}
        onDiscount={() => bill.askDiscount(() => desk.ask({ kind: 'discount' }))}
        onDropDiscount={canDiscount ? () => bill.setOrderDiscount(null) : undefined}
        onCharges={() => desk.ask({ kind: 'charges' })}
        onDropCharges={canRemoveLine ? () => bill.setExtraChargesByUser([]) : undefined}
        onSplit={keepsBills && canSplitBill(items) ? held.startSplit : undefined}
      >
        {children}
      </BillBadges>
      <CartTotalsPanel totals={totals} orderDiscount={orderDiscount} extraCharges={extraCharges}>
        <PayButton
          text={t('billing.payment')}
          amount={items.length > 0 ? money.formatMoney(totals.netPrice) : undefined}
          shortcut="F7"
          disabled={items.length === 0}
          onClick={onPay}
        />
      </CartTotalsPanel>
    </aside>
  );
}
