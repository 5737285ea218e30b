import { Download } from 'lucide-react';
import { useCallback, useMemo, useState } from 'react';
import type { ListedShift } from '../../../../rules/shop/shifts/shiftRecord.ts';
import { saveFile } from '../../../base/browser/saveFile.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { KeyFigures } from '../../../frame/pages/KeyFigures.tsx';
import { ListFrame } from '../../../frame/pages/ListFrame.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Select } from '../../../kit/choices/Select.tsx';
import { Toolbar } from '../../../kit/data/Toolbar.tsx';
import { ControlledToast } from '../../../kit/over/ControlledToast.tsx';
import { Drawer } from '../../../kit/over/Drawer.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ShiftFields } from './ShiftFields.tsx';
import { ShiftReport } from './ShiftReport.tsx';
import { ShiftTable } from './ShiftTable.tsx';
import { createShiftListDesk, SHIFT_PAGE_SIZES } from './shiftListDesk.ts';
import { isClosed, NO_FILTERS } from './shiftRows.ts';
import '../shifts.css';

export interface ShiftListProps {
  readonly onNavigate: OnNavigate;
  readonly onLogout: () => void;
}

const NOT_KNOWN = '—';

/** The list of all shifts of the business, with the cash result of each. */
export default function ShiftList({ onNavigate, onLogout }: ShiftListProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const shop = useShop();
  const [desk, view] = useDesk(() => createShiftListDesk({ ...shop, saveFile }));
  const [shown, setShown] = useState<ListedShift | null>(null);
  const open = useCallback((shift: ListedShift) => setShown(shift), []);
  const { shifts, isLoading, problem, pageSize, exported } = view;
  const found = desk.found();
  const count = (isMeant: (shift: ListedShift) => boolean) =>
    shifts ? String(shifts.filter(isMeant).length) : isLoading ? null : NOT_KNOWN;
  const toast = useMemo(
    () => exported && { type: 'success' as const, message: t('shift.exported', { count: exported.count }) },
    [exported, t],
  );
  return (
    <AdminLayout currentScreen={ScreenId.SHIFT_LIST} title={t('shift.shifts')} onNavigate={onNavigate} onLogout={onLogout}>
      <ListFrame
        figures={
          <KeyFigures
            label={t('shift.shifts')}
            figures={[
              { label: t('shift.totalShifts'), figure: count(() => true) },
              { label: t('shift.open'), figure: count((shift) => !isClosed(shift)), tone: 'waits' },
              { label: t('shift.closed'), figure: count(isClosed), tone: 'earned' },
            ]}
          />
        }
        tools={
          <Toolbar
            end={
              <>
                {shifts && <span>{t('shift.shiftCount', { count: found.length })}</span>}
                <Button kind="outline" size="form" disabled={found.length === 0} onClick={() => desk.exportAll(t, shop.money)}>
                  <Download />
                  {t('shift.export')}
                </Button>
              </>
            }
          >
            <span>{t('shift.show')}</span>
            <Select
              label={t('shift.entries')}
              options={SHIFT_PAGE_SIZES.map((size) => ({ value: String(size), text: String(size) }))}
              value={String(pageSize)}
              onChange={(size) => desk.setPageSize(Number(size))}
            />
            <span>{t('shift.entries')}</span>
            <Button kind="outline" size="form" disabled={view.filters === NO_FILTERS} onClick={desk.reset}>
              {t('shift.reset')}
            </Button>
          </Toolbar>
        }
        filters={<ShiftFields desk={desk} view={view} />}
        problem={problem !== null && <ErrorAlert onClose={desk.forgetProblem}>{say(problem)}</ErrorAlert>}
      >
        <div className="shift-table">
          <ShiftTable desk={desk} view={view} found={found} onOpen={open} />
        </div>
      </ListFrame>
      {shown && (
        <Drawer open title={t('shift.shiftReport')} onClose={() => setShown(null)}>
          <ShiftReport shift={shown} />
        </Drawer>
      )}
      <ControlledToast toast={toast} onClose={desk.forgetExported} />
    </AdminLayout>
  );
}
