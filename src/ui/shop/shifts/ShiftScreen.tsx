import { useEffect, useEffectEvent, useState } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../base/screenData.ts';
import { ScreenId } from '../../base/screenId.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { useIsOnline } from '../../base/useIsOnline.tsx';
import { AdminLayout } from '../../frame/AdminLayout.tsx';
import { Page } from '../../frame/pages/Page.tsx';
import { Tabs } from '../../frame/pages/Tabs.tsx';
import { useAfter } from '../../kit/base/useAfter.tsx';
import { MoneyFigure } from '../../kit/data/MoneyFigure.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import { ActiveShift } from './active/ActiveShift.tsx';
import { ShiftFigures } from './active/ShiftFigures.tsx';
import { CashDialog } from './cash/CashDialog.tsx';
import type { CashMode } from './cash/cashDesk.ts';
import { CloseRegister } from './closing/CloseRegister.tsx';
import { createClosingDesk } from './closing/closingDesk.ts';
import { OpenRegister } from './OpenRegister.tsx';
import { createOpeningDesk } from './openingDesk.ts';
import { useShift } from './ShiftProvider.tsx';
import { useSlips } from './slips/useSlips.tsx';
import './shifts.css';

export interface ShiftScreenProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
  /** When the user was last sent here because no shift was open: epoch ms, or 0 for never. */
  readonly shiftCheckedAt: number;
  readonly onShiftOpened: () => void;
  readonly onContinueSelling: () => void;
  readonly onShiftClosed: () => void;
  readonly onBack: () => void;
}

const TABS = { open: 'shift.openRegister', active: 'shift.activeShift', close: 'shift.closeRegister' } as const;
type Tab = keyof typeof TABS;
const TAB_IDS: readonly Tab[] = ['open', 'active', 'close'];

const JUST_CHECKED_MS = 5000;

/** The cash register, from the opening cash to the final count. A user who was sent here to open a shift returns to where he was. */
export function ShiftScreen({
  onNavigate,
  onLogout,
  shiftCheckedAt,
  onShiftOpened,
  onContinueSelling,
  onShiftClosed,
  onBack,
}: ShiftScreenProps) {
  const { t } = useLanguage();
  const { clock, money } = useShop();
  const { hasPermission } = useAuth();
  const shift = useShift();
  const { activeShift, isShiftOpen, refreshShiftDetail } = shift;
  const [opening, openingView] = useDesk(() => createOpeningDesk(shift));
  const [closing, closingView] = useDesk(() => createClosingDesk(shift));
  const slips = useSlips();
  const [cash, setCash] = useState<CashMode | null>(null);
  const [isKnown, setKnown] = useState(() => !isShiftOpen && clock.now() - shiftCheckedAt < JUST_CHECKED_MS);
  const isSlow = useAfter(!isKnown);
  const [chosen, setChosen] = useState<{ readonly tab: Tab; readonly isShiftOpen: boolean } | null>(null);
  const tab = chosen?.isShiftOpen === isShiftOpen ? chosen.tab : isShiftOpen ? 'active' : 'open';

  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the screen opens
  useEffect(() => {
    if (!isKnown) void refreshShiftDetail().then(() => setKnown(true));
  }, []);

  // "No shift" may only mean that the server was away. Once it is back, an open shift is used, so that nobody opens a second one.
  const isOnline = useIsOnline();
  const askAgain = useEffectEvent(() => {
    if (isKnown && !isShiftOpen) void refreshShiftDetail().then((found) => found && onShiftOpened());
  });
  useEffect(() => {
    if (isOnline) askAgain();
  }, [isOnline]);

  const maySell = hasPermission('ACCESS_POS');
  const no = String(activeShift?.shiftNumber ?? '');
  const showTab = (next: Tab) => setChosen({ tab: next, isShiftOpen });
  // Shown in place of the figures until they are read again: the old ones lack the latest sales.
  const waiting = isSlow && <p>{t('shift.loadingShift')}</p>;
  const figures = activeShift?.figures ?? null;
  const pages = {
    open: isShiftOpen ? (
      <p>{t('shift.shiftAlreadyOpen')}</p>
    ) : !isKnown ? (
      waiting
    ) : (
      <OpenRegister desk={opening} view={openingView} mayOpen={maySell} onOpened={onShiftOpened} onBack={onBack} />
    ),
    active: (
      <>
        <ActiveShift
          no={no}
          openedBy={activeShift?.openedBy ?? ''}
          actions={maySell ? { onCash: setCash, onClose: () => showTab('close'), onContinueSelling } : null}
        />
        {isKnown && activeShift ? <ShiftFigures shift={activeShift} /> : waiting}
      </>
    ),
    close: !isKnown ? (
      waiting
    ) : (
      <CloseRegister
        figures={figures}
        desk={closing}
        view={closingView}
        mayClose={maySell}
        onClosed={(counted) => {
          if (activeShift) void slips.printAtClose(activeShift, counted, shift.autoPrintedShifts);
          onShiftClosed();
        }}
      />
    ),
  };
  return (
    <AdminLayout
      currentScreen={ScreenId.SHIFT}
      title={
        <>
          {t('shift.cashRegister')} {/* without the space, Arabic letters would join */}
          <small>{isShiftOpen ? t('shift.shiftActive', { no }) : isKnown && t('shift.noActiveShift')}</small>
        </>
      }
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <Tabs
        label={t('shift.cashRegister')}
        tabs={TAB_IDS.map((id) => ({ id, text: t(TABS[id]), disabled: id !== 'open' && !isShiftOpen }))}
        current={tab}
        onChange={(id) => showTab(TAB_IDS.find((known) => known === id) ?? 'open')}
        onPlate
      />
      <Page>
        <div className="shift">{pages[tab]}</div>
      </Page>
      {isKnown && tab === 'active' && figures && (
        <footer className="readout drawer-sum" data-uncovered="whole">
          <span>{t('shift.cashExpectedInDrawer')}</span>
          <MoneyFigure amount={money.formatMoney(figures.totalExpectedCashAmount)} />
        </footer>
      )}
      {cash !== null && isShiftOpen && (
        <CashDialog
          key={cash}
          mode={cash}
          onSubmit={cash === 'in' ? shift.handleCashIn : shift.handleCashOut}
          onClose={() => setCash(null)}
        />
      )}
    </AdminLayout>
  );
}
