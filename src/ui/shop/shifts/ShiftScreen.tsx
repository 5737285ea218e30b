import { useEffect, useState } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import { ScreenId } from '../../base/screenId.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { AdminLayout } from '../../frame/AdminLayout.tsx';
import { Page } from '../../frame/pages/Page.tsx';
import { Tabs } from '../../frame/pages/Tabs.tsx';
import { useAfter } from '../../kit/base/useAfter.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import { ActiveShift } from './ActiveShift.tsx';
import { OpenRegister } from './OpenRegister.tsx';
import { createOpeningDesk } from './openingDesk.ts';
import { useShift } from './ShiftProvider.tsx';
import './shifts.css';

export interface ShiftScreenProps {
  readonly onNavigate: (screen: string) => void;
  readonly onLogout: () => void;
  /** When somebody was last sent here because no shift was open: epoch ms, 0 before that. */
  readonly shiftCheckedAt: number;
  readonly onShiftOpened: () => void;
  readonly onContinueSelling: () => void;
  readonly onBack: () => void;
}

type Tab = 'open' | 'active';

const JUST_CHECKED_MS = 5000;

/** The cash register: it is opened here, and whoever was sent for that goes back to what he was about to do. */
export function ShiftScreen({
  onNavigate,
  onLogout,
  shiftCheckedAt,
  onShiftOpened,
  onContinueSelling,
  onBack,
}: ShiftScreenProps) {
  const { t } = useLanguage();
  const { clock } = useShop();
  const { hasPermission } = useAuth();
  const { activeShift, isShiftOpen, handleOpenShift, refreshShiftDetail } = useShift();
  const [desk, view] = useDesk(() => createOpeningDesk({ handleOpenShift, refreshShiftDetail }));
  const [isKnown, setKnown] = useState(() => isShiftOpen || clock.now() - shiftCheckedAt < JUST_CHECKED_MS);
  const isSlow = useAfter(!isKnown);
  const [chosen, setChosen] = useState<{ readonly tab: Tab; readonly isShiftOpen: boolean } | null>(null);
  const tab = chosen?.isShiftOpen === isShiftOpen ? chosen.tab : isShiftOpen ? 'active' : 'open';

  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the screen comes
  useEffect(() => {
    if (!isKnown || isShiftOpen) void refreshShiftDetail().then(() => setKnown(true));
  }, []);

  const maySell = hasPermission('ACCESS_POS');
  const no = String(activeShift?.sequenceNo ?? '');
  const pages = {
    open: isShiftOpen ? (
      <p>{t('shift.shiftAlreadyOpen')}</p>
    ) : (
      <OpenRegister desk={desk} view={view} mayOpen={maySell} onOpened={onShiftOpened} onBack={onBack} />
    ),
    active: (
      <ActiveShift
        no={no}
        openedBy={String(activeShift?.shiftOpenedUserDisplayName ?? '')}
        onContinueSelling={maySell ? onContinueSelling : null}
      />
    ),
  };
  return (
    <AdminLayout
      currentScreen={ScreenId.SHIFT}
      title={
        <>
          {t('shift.cashRegister')} {/* without the blank, Arabic letters would join */}
          <small>{isShiftOpen ? t('shift.shiftActive', { no }) : t('shift.noActiveShift')}</small>
        </>
      }
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <Tabs
        label={t('shift.cashRegister')}
        tabs={[
          { id: 'open', text: t('shift.openRegister') },
          { id: 'active', text: t('shift.activeShift'), disabled: !isShiftOpen },
        ]}
        current={tab}
        onChange={(id) => setChosen({ tab: id === 'active' ? 'active' : 'open', isShiftOpen })}
        onPlate
      />
      <Page>
        <div className="shift">{isKnown || isShiftOpen ? pages[tab] : isSlow && <p>{t('shift.loadingShift')}</p>}</div>
      </Page>
    </AdminLayout>
  );
}
