import { ArrowLeft } from 'lucide-react';
import { useRef, useState } from 'react';
import { billRightsOf } from '../../../../../rules/session/billRights.ts';
import type { HeldBill } from '../../../../base/bills/storedBills.ts';
import { useNotice } from '../../../../base/outcome/useNotice.tsx';
import { useShop } from '../../../../base/ShopProvider.tsx';
import { useDesk } from '../../../../base/useDesk.tsx';
import { useStepBack } from '../../../../kit/base/useStepBack.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { EmptyState } from '../../../../kit/empty/EmptyState.tsx';
import { SearchInput } from '../../../../kit/fields/SearchInput.tsx';
import { Count } from '../../../../kit/says/Count.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../../session/auth/AuthProvider.tsx';
import type { RequireShift } from '../../../shifts/shiftGuard.ts';
import { useCart } from '../../cart/CartProvider.tsx';
import { heldBillMatches } from '../../cart/heldBillText.ts';
import { useTables } from '../useTables.tsx';
import { type BillGroup, groupAtTable, groupHeldBills } from './groupHeldBills.ts';
import { HeldBillCard } from './HeldBillCard.tsx';
import { HeldOrdersDialogs } from './HeldOrdersDialogs.tsx';
import type { HeldBillActions } from './heldBillActions.ts';
import { createHeldOrdersDesk } from './heldOrdersDesk.ts';
import { TableGroupCard } from './TableGroupCard.tsx';
import { TablesStrip } from './TablesStrip.tsx';
import './heldOrders.css';

export interface HeldOrdersScreenProps {
  readonly requireShift?: RequireShift;
  readonly onResumeOrder: (bill: HeldBill, payNow: boolean) => void;
  readonly onBack: () => void;
}

const atOnce: RequireShift = (action) => action();

/** Bills that were put aside, and those of the restaurant's tables. */
export function HeldOrdersScreen({ requireShift = atOnce, onResumeOrder, onBack }: HeldOrdersScreenProps) {
  const { t } = useLanguage();
  const shop = useShop();
  const cart = useCart();
  const { canRemoveLine } = billRightsOf(useAuth().hasPermission);
  const { readTables } = useTables();
  const [desk, view] = useDesk(() => createHeldOrdersDesk({ ...shop, cart }));
  const [searched, setSearched] = useState('');
  const screen = useRef<HTMLElement>(null);
  useNotice(view.said);

  const { bills } = view;
  const tables = shop.settings.isRestaurantBusiness() ? readTables() : [];
  const groups = groupHeldBills(bills);
  const atTables = tables.map((table) => groupAtTable(table, bills));
  const shown = groups.filter((group) => group.bills.some(({ bill }) => heldBillMatches(bill, searched)));

  const resume = (bill: HeldBill, payNow = false) =>
    requireShift(() => {
      if (desk.takeOut(bill)) onResumeOrder(bill, payNow);
    });
  const actions: HeldBillActions = {
    resume,
    rename: (bill) => requireShift(() => desk.startTitle(bill)),
    choose: (mode, bill) => requireShift(() => desk.choose({ mode, bill })),
    discard: canRemoveLine ? (bill) => requireShift(() => desk.askDiscard(bill)) : null,
  };
  const openTable = ({ key, bills: [first, ...others] }: BillGroup) => {
    if (others.length > 0) desk.openGroup(key);
    else if (first) resume(first.bill);
  };
  useStepBack(screen, () => (searched === '' ? onBack() : setSearched('')));

  return (
    <>
      <main className="holds" ref={screen}>
        <header className="bar">
          <Button kind="outline" size="form" onClick={onBack}>
            <ArrowLeft />
            {t('orders.backToBilling')}
          </Button>
          <h1>{t('orders.heldOrders')}</h1>
          <Count count={bills.length} />
          <span className="grow" />
          <SearchInput
            autoFocus
            size="form"
            label={t('orders.searchHeldOrders')}
            placeholder={t('orders.searchHeldOrders')}
            value={searched}
            onChange={setSearched}
          />
        </header>
        {tables.length > 0 && <TablesStrip tables={atTables} onOpen={openTable} />}
        {shown.length > 0 ? (
          <section className="heldgrid">
            {shown.map((group) =>
              group.bills.length > 1 ? (
                <TableGroupCard key={group.key} group={group} now={view.now} onOpen={() => desk.openGroup(group.key)} />
              ) : (
                group.bills.map((one) => (
                  <HeldBillCard key={group.key} {...one} desk={desk} view={view} tables={tables} actions={actions} />
                ))
              ),
            )}
          </section>
        ) : (
          <EmptyState
            title={t(bills.length === 0 ? 'orders.noOpenBillsFound' : 'orders.noMatchingOrders')}
            hint={t(bills.length === 0 ? 'orders.holdCartHint' : 'orders.tryDifferentSearch')}
          />
        )}
      </main>
      <HeldOrdersDialogs desk={desk} view={view} groups={[...groups, ...atTables]} tables={tables} actions={actions} />
    </>
  );
}
