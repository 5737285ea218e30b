// The billing screen of cafés and small shops: products to tap on one side, the bill on the other. It connects the cart and the shop's lists with the
// keyboard and the scanner.

import { type MouseEvent, memo, useCallback, useEffect, useEffectEvent, useLayoutEffect, useMemo, useRef } from 'react';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate, ScreenData } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { AppSidebar } from '../../../frame/AppSidebar.tsx';
import { classNames } from '../../../kit/base/classNames.ts';
import { giveStrayCode } from '../../../kit/base/strayCode.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { CancelOnlineOrderButton } from '../../online/cancel/CancelOnlineOrderButton.tsx';
import { OnlineOrderBadge } from '../../online/OnlineOrderBadge.tsx';
import { useCart } from '../cart/CartProvider.tsx';
import { useCartNotice } from '../cart/useCartNotice.tsx';
import { useChosenCustomer } from '../cart/useChosenCustomer.tsx';
import { useGuardedCartActions } from '../cart/useGuardedCart.tsx';
import { useGoodsToCome } from '../entry/useGoodsToCome.tsx';
import { HeldDialogs } from '../held/onScreen/HeldDialogs.tsx';
import { useHeldOnScreen } from '../held/onScreen/useHeldOnScreen.tsx';
import { OnlineOrderTransfer } from '../onlineOrder/OnlineOrderTransfer.tsx';
import { prepareProduct } from '../shopData/prepareProduct.ts';
import { useShopData } from '../shopData/ShopDataProvider.tsx';
import { useNewBillDefaults } from '../shopData/useNewBillDefaults.tsx';
import { BillingDialogs } from './BillingDialogs.tsx';
import { createBillingDesk } from './billingDesk.ts';
import { CartPane } from './CartPane.tsx';
import { type BillingDisplaySettings, readDisplaySettings } from './displaySettings.ts';
import { leaveCounter } from './leaveCounter.ts';
import { ProductsPane } from './products/ProductsPane.tsx';
import { TopBar } from './TopBar.tsx';
import { useFlight } from './useFlight.tsx';
import { type Places, useGridKeys } from './useGridKeys.tsx';
import './billing.css';

/** Not drawn again while it is closed: a scan changes nothing in it. */
const Menu = memo(AppSidebar, (last, next) => !last.isOpen && !next.isOpen);

export interface BillingScreenProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: (options: { readonly currentBillOpen: boolean }) => void;
  readonly onPayment: () => void;
  readonly screenData: ScreenData<'billing'>;
}

export function BillingScreen({ onNavigate, onLogout, onPayment, screenData }: BillingScreenProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const { showToast } = useToast();
  const cart = useCart();
  const [shopData, lists] = useShopData();
  const [desk, { asked, isMenuOpen, isCartOpen, isPayWanted }] = useDesk(() =>
    createBillingDesk({ cart, lists: shopData.view, log: shop.log, onMissing: giveStrayCode }),
  );
  const bill = useGuardedCartActions(() => showToast('error', t('common.noActionPermission')));
  const comeFromCounter = useEffectEvent(() => leaveCounter(shop, cart, (num) => t('counter.billLabel', { num })));
  useEffect(() => comeFromCounter(), []); // before the held bills are counted
  const held = useHeldOnScreen(screenData, () => desk.wantPay(true));
  const displaySettings = useDisplaySettings();

  const screen = useRef<HTMLElement>(null);
  const searchField = useRef<HTMLInputElement>(null);
  const billPane = useRef<HTMLElement>(null);
  const cartButton = useRef<HTMLButtonElement>(null);
  const customerButton = useRef<HTMLButtonElement>(null);
  const [flight, fly] = useFlight(cart.totals.totalQuantity, shopData, billPane, cartButton);

  useNewBillDefaults(lists);
  useCartNotice();
  useChosenCustomer(screenData);

  const { items, selectedLineId } = cart;
  const hasLines = items.length > 0;
  const selected = items.find(({ id }) => id === selectedLineId);
  const keepsBills = shop.settings.isSaveOrderEnabled();

  const pay = useEffectEvent(() => {
    desk.wantPay(false);
    onPayment();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: again when a question is answered
  useEffect(() => {
    if (isPayWanted && !hasLines) desk.wantPay(false);
    else if (isPayWanted && lists.isLoaded && desk.mayLeaveBill()) pay();
  }, [desk, isPayWanted, hasLines, lists.isLoaded, asked]);

  const tapProduct = useCallback(
    (product: Product, event: MouseEvent) => {
      if (desk.pick(product)) fly(product, event);
    },
    [desk, fly],
  );
  const refresh = useCallback(async () => {
    await shopData.refresh();
    showToast('success', t('billing.masterRefreshed'));
  }, [shopData, showToast, t]);
  const { isNews } = cart;
  useLayoutEffect(() => {
    const { scanned = [] } = screenData;
    if (scanned.length > 0 && isNews(screenData)) scanned.forEach(desk.wait);
  }, [desk, screenData, isNews]);
  useGoodsToCome(desk, { lists, isAsking: asked !== null, search: searchField });
  const openHeld = () => {
    if (!hasLines) onNavigate(ScreenId.HELD_ORDERS);
  };

  const dialog = asked?.kind === 'shortcuts' ? 'help' : asked?.kind === 'line' ? 'dialog' : 'question';
  const places: Places = { dialog, screen: isMenuOpen ? 'menu' : 'screen' };
  /** Closes the question whether to clear a held bill. Left open behind the search, it would also discard the next customer's items. */
  const keepHeld = () => held.dialog === 'discard' && held.closeDialog();
  useGridKeys(screen, searchField, places, {
    search: () => {
      keepHeld();
      searchField.current?.focus();
      searchField.current?.select(); // what is typed takes the place of an old search
    },
    menu: () => {
      keepHeld();
      desk.toggleMenu();
    },
    customer: () => {
      keepHeld();
      desk.ask({ kind: 'customer' });
    },
    pay: () => desk.mayLeaveBill() && desk.wantPay(true),
    hold: () => keepsBills && desk.mayLeaveBill() && held.hold(),
    openHeld: () => (keepsBills || held.heldCount > 0) && openHeld(),
    clear: () => bill.clearCartByUser(held.clear),
    close: desk.closeAll,
    ...(hasLines && { lineAbove: () => desk.moveSelection(-1), lineBelow: () => desk.moveSelection(1) }),
    ...(selected && {
      removeLine: () => bill.removeItem(selected.id),
      more: () => bill.updateItemQuantity(selected.id, selected.quantity + 1),
      less: () => selected.quantity > 1 && bill.updateItemQuantity(selected.id, selected.quantity - 1),
    }),
  });

  const prepare = useCallback((product: Product) => prepareProduct(product, shopData.view()), [shopData]);
  const { products, isLoaded } = lists;
  const shelf = useMemo(() => (isLoaded ? { products, prepare } : null), [isLoaded, products, prepare]);
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: it only looks at what was tapped
    <main
      className={classNames('till', isCartOpen && 'with-cart', shop.display.getRightHandUx() && 'cart-first')}
      ref={screen}
      onClick={letGoOfFocus}
      inert={cart.isSaving} // a product that is added during the save would be missing on the saved bill
    >
      <section className="shop" inert={isMenuOpen}>
        <TopBar
          onRefresh={refresh}
          isRefreshing={lists.isRefreshing}
          onNavigate={onNavigate}
          desk={desk}
          cartButton={cartButton}
        />
        {lists.hasFailed && (
          <EmptyState className="no-products" title={t('catalog.failedLoadProducts')}>
            <Button busy={lists.isRefreshing} onClick={refresh}>
              {t('billing.syncData')}
            </Button>
          </EmptyState>
        )}
        {!lists.hasFailed && (
          <ProductsPane
            lists={lists}
            displaySettings={displaySettings}
            onProductClick={tapProduct}
            desk={desk}
            isAsking={asked !== null}
            searchField={searchField}
          />
        )}
      </section>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: Escape does the same for the keyboard */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: as above */}
      {isCartOpen && <div className="cart-scrim" onClick={desk.toggleCart} />}
      <CartPane
        desk={desk}
        bill={bill}
        held={held}
        lists={lists}
        displaySettings={displaySettings}
        onViewHeld={openHeld}
        onPay={() => desk.wantPay(true)}
        inert={isMenuOpen}
        ref={billPane}
        customerButton={customerButton}
      >
        <OnlineOrderBadge orderCode={hasLines ? cart.orderCode : null} />
        <CancelOnlineOrderButton orderCode={cart.orderCode} onCancelled={cart.clearOrder} />
      </CartPane>
      <Menu
        currentScreen={ScreenId.BILLING}
        isOpen={isMenuOpen}
        onClose={() => isMenuOpen && desk.toggleMenu()}
        onNavigate={(next) => (hasLines ? desk.ask({ kind: 'finishFirst' }) : onNavigate(next))}
        onLogout={() => onLogout({ currentBillOpen: hasLines })}
      />
      <BillingDialogs
        desk={desk}
        asked={asked}
        bill={bill}
        lists={lists}
        onCustomersChanged={shopData.reloadCustomers}
        customerButton={customerButton}
      />
      <HeldDialogs held={held} />
      <OnlineOrderTransfer
        screenData={screenData}
        shelf={shelf}
        fetchGoods={shopData.refreshGoods}
        holdAtOnce={held.holdAtOnce}
      />
      {flight}
    </main>
  );
}

/** A button that was tapped would be pressed again by the Enter at the end of the next scan. One pressed by keyboard keeps the focus. */
function letGoOfFocus({ detail, currentTarget }: MouseEvent<HTMLElement>): void {
  const focused = document.activeElement;
  const isTapped = detail > 0 && focused instanceof HTMLButtonElement && currentTarget.contains(focused);
  if (isTapped) focused.blur();
}

/** Returns the same object while the settings stay the same, so that no card is drawn again for nothing. */
function useDisplaySettings(): BillingDisplaySettings {
  const now = readDisplaySettings(useShop().display);
  // biome-ignore lint/correctness/useExhaustiveDependencies: they are the same when they read the same
  return useMemo(() => now, [JSON.stringify(now)]);
}
