// The billing screen of shops that scan: it is used by keyboard, and up to five customers are served side by side. The bill on the screen is
// the cart's, the others wait in their tabs; the folder `pay` takes the money and saves.

import { Trash2 } from 'lucide-react';
import { useEffect, useEffectEvent, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { PAYMENT_TYPE_ID_CREDIT } from '../../../../rules/shop/billing/billBody.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate, ScreenData } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { giveStrayCode } from '../../../kit/base/strayCode.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { useToast } from '../../../kit/over/ToastProvider.tsx';
import { Banner } from '../../../kit/says/Banner.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { CancelOnlineOrderButton } from '../../online/cancel/CancelOnlineOrderButton.tsx';
import { useCart } from '../cart/CartProvider.tsx';
import { useCartNotice } from '../cart/useCartNotice.tsx';
import { useChosenCustomer } from '../cart/useChosenCustomer.tsx';
import { useGuardedCartActions } from '../cart/useGuardedCart.tsx';
import { UndoRemoveToast } from '../dialogs/UndoRemoveToast.tsx';
import { useGoodsToCome } from '../entry/useGoodsToCome.tsx';
import { takeOverHeldBill } from '../held/takeOverHeldBill.ts';
import { OnlineOrderTransfer } from '../onlineOrder/OnlineOrderTransfer.tsx';
import { prepareProduct } from '../shopData/prepareProduct.ts';
import { useShopData } from '../shopData/ShopDataProvider.tsx';
import { useNewBillDefaults } from '../shopData/useNewBillDefaults.tsx';
import { BillDetails } from './BillDetails.tsx';
import { CounterDialogs } from './CounterDialogs.tsx';
import { CounterTopBar } from './CounterTopBar.tsx';
import { CustomerCard } from './CustomerCard.tsx';
import { createCounterDesk } from './counterDesk.ts';
import { createEntryDesk } from './entry/entryDesk.ts';
import { createProductFinder } from './entry/findProducts.ts';
import { SearchBar } from './entry/SearchBar.tsx';
import { CounterLineList } from './lines/CounterLineList.tsx';
import type { LineDisplay } from './lines/lineColumns.tsx';
import type { LinePart } from './lines/typedLine.ts';
import { OrderBadges } from './OrderBadges.tsx';
import { ChangeDueBanner } from './pay/ChangeDueBanner.tsx';
import { CounterPayDialogs } from './pay/CounterPayDialogs.tsx';
import { ReceivedAmountCard } from './pay/ReceivedAmountCard.tsx';
import { SaveButtons } from './pay/SaveButtons.tsx';
import { useCounterPay } from './pay/useCounterPay.tsx';
import { ToolButtons } from './ToolButtons.tsx';
import { BillTabs } from './tabs/BillTabs.tsx';
import { createCounterTabs, MAX_COUNTER_TABS } from './tabs/counterTabs.ts';
import { createTabStore } from './tabs/tabStore.ts';
import { useCounterKeys } from './useCounterKeys.tsx';
import './counter.css';

export interface CounterPosScreenProps {
  readonly onNavigate: OnNavigate;
  readonly screenData: ScreenData<'billing'>;
}

export function CounterPosScreen({ onNavigate, screenData }: CounterPosScreenProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const { showToast } = useToast();
  const cart = useCart();
  const [shopData, lists] = useShopData();
  const screen = useRef<HTMLElement>(null);
  const searchField = useRef<HTMLInputElement>(null);
  const lineList = useRef<HTMLElement>(null);

  const [tabs, tabsView] = useDesk(() => {
    const labelOf = (num: number) => t('counter.billLabel', { num });
    return createCounterTabs({
      cart,
      tabStore: createTabStore({ ...shop, labelOf }),
      now: shop.clock.now,
      timers: shop.timers,
    });
  });
  const pay = useCounterPay({
    paymentTypes: lists.paymentTypes,
    business: lists.business,
    onChooseCustomer: (forCredit) => desk.ask({ kind: 'customer', forCredit }),
    onCustomersChanged: () => void shopData.reloadCustomers(),
    finishActiveTab: tabs.finishActiveTab,
    searchField,
  });
  const [desk, { asked, flashingLine }] = useDesk(() => {
    const { timers, log } = shop;
    return createCounterDesk({ cart, lists: shopData.view, timers, log, onMissing: giveStrayCode, onAdded: pay.hideChange });
  });
  const [finder] = useState(createProductFinder);
  const [entry] = useState(() => createEntryDesk({ finder, shelves: shopData.view, goods: desk }));

  const refuse = () => showToast('error', t('common.noActionPermission'));
  const bill = useGuardedCartActions(refuse);
  const { canEditPrice, canRemoveLine, canSeeCost } = bill.rights;
  useNewBillDefaults(lists);
  useCartNotice();
  useChosenCustomer(screenData);
  useEffect(() => searchField.current?.focus(), []);
  const takesScans = lists.isLoaded && asked === null && !pay.isSaving;
  const takeScans = useEffectEvent(() => entry.takeWaiting(pay.isRefused));
  useEffect(() => {
    if (takesScans) takeScans();
  }, [takesScans]);
  useGoodsToCome(desk, { lists, isAsking: asked !== null, search: searchField });

  const { items, selectedLineId } = cart;
  const keepsBills = shop.settings.isSaveOrderEnabled();

  const search = () => {
    desk.answered();
    searchField.current?.focus();
    searchField.current?.select();
  };
  const tellNotKept = () => showToast('error', t('billing.cartSaveFailed'));
  const switchTab = (id: number) => tabs.switchBillTab(id) || tellNotKept();
  const openTab = () => {
    if (!keepsBills || pay.isSaving) return;
    const opened = tabs.createBillTab();
    if (opened === 'opened') showToast('success', t('counter.newBillCreated'));
    else if (opened === 'full') showToast('warning', t('counter.maxTabs'));
    else tellNotKept();
  };
  const clear = () => items.length > 0 && bill.clearCartByUser();
  const removeLine = () => selectedLineId !== null && bill.removeItem(selectedLineId);
  const mayChange = (part: LinePart) => {
    if (part === 'price' && !canEditPrice) refuse();
    return part !== 'price' || canEditPrice;
  };
  const askNumber = (kind: LinePart) => {
    if (selectedLineId !== null && mayChange(kind)) desk.ask({ kind, id: selectedLineId });
  };
  const change = (id: number, part: LinePart, value: number) =>
    part === 'price' ? bill.updateItemPrice(id, value) : bill.updateItemQuantity(id, value);
  const scan = (code: string) => {
    searchField.current?.focus();
    entry.type(code);
    if (!entry.enter(code, code)) queueMicrotask(() => searchField.current?.select()); // once the field shows the code
  };
  const onLines = useSteady({ mayChange, change, scan });
  const askDiscount = () => bill.askDiscount(() => desk.ask({ kind: 'discount' }));
  const sync = async () => {
    await shopData.refresh();
    showToast('success', t('counter.masterRefreshed'));
  };

  /**
   * Finishes a number that is being typed into a line, as when the cashier leaves the field. False while a question is open or a scanned product
   * still waits: it comes onto the bill first, and changes the total.
   */
  const mayLeaveBill = () => {
    const { activeElement: focused } = document;
    if (focused instanceof HTMLElement && lineList.current?.contains(focused)) focused.blur();
    return desk.mayLeaveBill();
  };

  const actions = {
    search,
    discount: askDiscount,
    charges: () => desk.ask({ kind: 'charges' }),
    customer: () => desk.ask({ kind: 'customer' }),
    saveAndPrint: () => mayLeaveBill() && pay.save(true),
    save: () => mayLeaveBill() && pay.save(false),
    newTab: () => mayLeaveBill() && openTab(),
    exit: () => onNavigate(ScreenId.DASHBOARD),
    settings: () => onNavigate(ScreenId.SETTINGS),
    clear,
    lineBelow: () => tabs.moveSelection(1),
    lineAbove: () => tabs.moveSelection(-1),
    removeLine,
    quantity: () => askNumber('quantity'),
    price: () => askNumber('price'),
    close: () => {
      desk.answered();
      entry.closeList();
      searchField.current?.focus();
    },
    type: (begun: string) => {
      const field = searchField.current;
      field?.focus(); // before the letter is written, so it lands there
      field?.select(); // it replaces an old search
      if (begun === '') return;
      flushSync(() => entry.type(begun));
      field?.setSelectionRange(begun.length, begun.length);
    },
    tab: (named: number) => {
      const tab = tabsView.tabs.find(({ num }) => num === named);
      if (tab && mayLeaveBill()) switchTab(tab.id);
    },
  };
  useCounterKeys(
    screen,
    (action) => {
      if (pay.isTaking) return action === 'save' || action === 'saveAndPrint'; // money is being taken for the bill as it is now
      return action === 'type' || !cart.view().isSaving;
    },
    actions,
  );

  const openEmpty = () => keepsBills && tabs.createBillTab() === 'opened';
  const takeHeld = useEffectEvent(() => {
    const taken = takeOverHeldBill(screenData, { cart, heldBills: shop.heldBills, openTab: openEmpty, log: shop.log });
    if (taken) tabs.stashTabBill(); // the bill is no longer among the held ones, so its tab is stored at once
    if (taken === 'openedToPay') pay.openPayment();
    else if (taken === 'heldAgain' && !keepsBills) showToast('error', onlineOrdersText(t, 'cannotHold'));
    else if (taken === 'heldAgain' && tabsView.tabs.length === MAX_COUNTER_TABS) showToast('warning', t('counter.maxTabs'));
    else if (taken === 'heldAgain' || taken === 'notKept') tellNotKept();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each navigation to this screen may bring a bill
  useEffect(() => takeHeld(), [screenData]);

  const { products, isLoaded } = lists;
  const shelf = useMemo(
    () => ({ products, prepare: (product: Product) => prepareProduct(product, shopData.view()) }),
    [products, shopData],
  );
  const takesOrders = isLoaded && tabsView.isOpen && !pay.isSaving;

  const display = useLineDisplay();
  return (
    <main className="counter" ref={screen}>
      <CounterTopBar
        isSaving={pay.isSaving}
        onExit={actions.exit}
        onSync={sync}
        isSyncing={lists.isRefreshing}
        onSettings={actions.settings}
      />
      <ChangeDueBanner pay={pay} />
      <section className="bench">
        <BillTabs
          view={tabsView}
          lineCount={items.length}
          keepsBills={keepsBills}
          onSwitch={switchTab}
          onClose={(id) => tabs.closeBillTab(id, canRemoveLine) || refuse()}
          onOpen={openTab}
        />
        <div className="still" inert={pay.isSaving}>
          <ToolButtons
            diningOptions={lists.diningOptions}
            onNewItem={search}
            onPrice={actions.price}
            onQuantity={actions.quantity}
            onRemove={removeLine}
            onDiscount={askDiscount}
            onCharges={actions.charges}
          >
            <OrderBadges orderCode={items.length > 0 ? cart.orderCode : null} />
            <CancelOnlineOrderButton orderCode={cart.orderCode} onCancelled={cart.clearOrder} />
          </ToolButtons>
        </div>
        <SearchBar
          desk={entry}
          finder={finder}
          lists={lists}
          canSeeCost={canSeeCost}
          onLeave={(by) => {
            lineList.current?.focus();
            if (by < 0) tabs.moveSelection(by); // "down" leads to the selected line, the one that was scanned last
          }}
          ref={searchField}
        />
        {lists.hasFailed && (
          <Banner
            kind="error"
            action={
              <Button kind="outline" size="row" busy={lists.isRefreshing} onClick={sync}>
                {t('counter.syncData')}
              </Button>
            }
          >
            {t('catalog.failedLoadProducts')}
          </Banner>
        )}
        <div className="still" inert={pay.isSaving}>
          <CounterLineList
            products={lists.products}
            layout={shop.display.getCounterTableLayout()}
            display={display}
            flashingLine={flashingLine}
            mayChange={onLines.mayChange}
            onChange={onLines.change}
            onScan={onLines.scan}
            ref={lineList}
          />
          <footer className="under">
            <b>{t('counter.totalItems', { count: items.length })}</b>
            <span className="grow cut muted s">{t('counter.arrowHint')}</span>
            {/* Not reachable by Tab: it would come right after the search field, and Enter would clear the bill. */}
            <Button kind="text" shortcut="CTRL + C" tabIndex={-1} onClick={clear}>
              <Trash2 />
              {t('counter.clearAllItems')}
            </Button>
          </footer>
        </div>
      </section>
      <aside className="side">
        <BillDetails />
        <ReceivedAmountCard pay={pay} />
        <div className="still" inert={pay.isSaving}>
          <CustomerCard onChoose={actions.customer} />
        </div>
        <SaveButtons pay={pay} />
      </aside>
      <CounterDialogs
        desk={desk}
        asked={asked}
        bill={bill}
        lists={lists}
        onCustomersChanged={() => void shopData.reloadCustomers()}
        onChange={change}
        onCreditCustomer={(part) => pay.payPartBy(PAYMENT_TYPE_ID_CREDIT, part)}
        searchField={searchField}
      />
      <CounterPayDialogs pay={pay} />
      <OnlineOrderTransfer
        screenData={screenData}
        shelf={takesOrders ? shelf : null}
        fetchGoods={shopData.refreshGoods}
        holdAtOnce={openEmpty}
        isFull={tabsView.tabs.length >= MAX_COUNTER_TABS}
      />
      {!pay.isSaving && <UndoRemoveToast />}
    </main>
  );
}

/** Returns the same object while the settings stay the same, so that no line is drawn again for nothing. */
function useLineDisplay(): LineDisplay {
  const { display } = useShop();
  const [showCartSku, showCartBarcode, showCartUnit] = [display.cartShowSku(), display.cartShowBarcode(), display.cartShowUnit()];
  return useMemo(() => ({ showCartSku, showCartBarcode, showCartUnit }), [showCartSku, showCartBarcode, showCartUnit]);
}

interface OnLines {
  readonly mayChange: (part: LinePart) => boolean;
  readonly change: (id: number, part: LinePart, value: number) => unknown;
  readonly scan: (code: string) => void;
}

/** Functions that never change and call the newest ones: with new functions at every key press, all lines would be drawn again. */
function useSteady(actions: OnLines): OnLines {
  const now = useRef(actions);
  useLayoutEffect(() => {
    now.current = actions;
  });
  const [steady] = useState<OnLines>(() => ({
    mayChange: (part) => now.current.mayChange(part),
    change: (id, part, value) => now.current.change(id, part, value),
    scan: (code) => now.current.scan(code),
  }));
  return steady;
}
