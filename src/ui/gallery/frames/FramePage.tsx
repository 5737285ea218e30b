// One frame of the back office with sample content, filling the window: ?section=frame-list. Its menu leads to the other frames.

import {
  BarChart3,
  ClipboardList,
  LayoutDashboard,
  Lock,
  MonitorSmartphone,
  Package,
  ScanSearch,
  Settings,
  ShoppingBag,
  SlidersHorizontal,
  Tag,
  Users,
  Wallet,
} from 'lucide-react';
import { useState } from 'react';
import { IconButton } from '../../kit/buttons/IconButton.tsx';
import { Count } from '../../kit/says/Count.tsx';
import { BusinessSwitcher } from '../../session/BusinessSwitcher.tsx';
import type { SectionProps } from '../samples.ts';
import { framesTexts } from '../texts/framesTexts.ts';
import { FormSample } from './FormSample.tsx';
import { type FrameName, isFrameName } from './frameNames.ts';
import { GroupsSample } from './GroupsSample.tsx';
import { LedgerSample } from './LedgerSample.tsx';
import { ListSample } from './ListSample.tsx';
import { PageSample } from './PageSample.tsx';
import { PanesSample } from './PanesSample.tsx';
import { RecordSample } from './RecordSample.tsx';
import { ReportSample } from './ReportSample.tsx';
import { SettingsSample } from './SettingsSample.tsx';

const SAMPLES: Readonly<Record<FrameName, typeof PageSample>> = {
  page: PageSample,
  list: ListSample,
  record: RecordSample,
  form: FormSample,
  settings: SettingsSample,
  report: ReportSample,
  panes: PanesSample,
  ledger: LedgerSample,
  groups: GroupsSample,
};

export const SHOPS = [
  'Green Mill Bakery',
  'Green Mill Grocery & Café',
  'Green Mill Wholesale, Whitefield',
  'Weekend market stall',
].map((name) => ({ id: name, name }));

function keptInMemory() {
  let offset = 0;
  return {
    read: () => offset,
    save: (now: number) => {
      offset = now;
    },
  };
}

export function FramePage({ first, texts }: { readonly first: FrameName; readonly texts: SectionProps['texts'] }) {
  const t = texts(framesTexts);
  const [frame, setFrame] = useState(first);
  const [shop, setShop] = useState('Green Mill Grocery & Café');
  const [kept] = useState(keptInMemory);
  const Sample = SAMPLES[frame];
  const entry = (id: string, text: string, icon: React.ReactElement, waiting = 0) => ({
    id,
    text,
    icon,
    badge: <Count red count={waiting} />,
  });
  const office = {
    menuLabel: t.menu,
    toTopLabel: t.toTop,
    sidebar: {
      label: t.menu,
      brand: { initials: 'ZM', name: 'Zelmar POS' },
      current: frame,
      kept,
      onOpen: (id: string) => isFrameName(id) && setFrame(id),
      signOut: { text: t.logout, onSignOut: () => {} },
      user: 'Asha (Manager)',
      sections: [
        { id: 'home', entries: [entry('page', t.dashboard, <LayoutDashboard />)] },
        {
          id: 'pos',
          heading: t.posBilling,
          entries: [entry('pos', t.openPos, <ShoppingBag />), entry('lookup', t.itemLookup, <ScanSearch />)],
        },
        {
          id: 'catalog',
          heading: t.catalog,
          divided: true,
          entries: [
            entry('form', t.products, <Package />),
            entry('categories', t.categories, <Package />),
            entry('discounts', t.discounts, <Tag />),
            entry('modifiers', t.modifiers, <SlidersHorizontal />),
          ],
        },
        {
          id: 'customers',
          heading: t.customers,
          divided: true,
          entries: [entry('ledger', t.customers, <Users />), entry('panes', t.online, <ClipboardList />, 2)],
        },
        {
          id: 'orders',
          heading: t.orders,
          divided: true,
          entries: [entry('list', t.history, <ClipboardList />), entry('record', t.creditDue, <ClipboardList />)],
        },
        { id: 'shifts', heading: t.shifts, divided: true, entries: [entry('register', t.register, <Wallet />)] },
        {
          id: 'reports',
          heading: t.reports,
          divided: true,
          entries: [entry('groups', t.reports, <BarChart3 />), entry('report', t.dayWise, <BarChart3 />)],
        },
        { id: 'settings', divided: true, entries: [entry('settings', t.settings, <Settings />)] },
      ],
    },
    tools: (
      <>
        <IconButton label={t.apps}>
          <MonitorSmartphone />
        </IconButton>
        <IconButton label={t.lock}>
          <Lock />
        </IconButton>
        <BusinessSwitcher
          name={shop}
          current={shop}
          businesses={SHOPS}
          onSwitch={setShop}
          searchFrom={7}
          title={t.switchShop}
          searchPlaceholder={t.searchShop}
          nothingFound={t.noShop}
          all={{ text: t.myShops, onOpen: () => {} }}
        />
      </>
    ),
  };
  return <Sample t={t} office={office} />;
}
