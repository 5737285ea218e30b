import { FileSpreadsheet, FileText, Lock } from 'lucide-react';
import { useEffect } from 'react';
import { ExportType } from '../../../base/api/reports.ts';
import { saveFile } from '../../../base/browser/saveFile.ts';
import { useDates, useShop } from '../../../base/ShopProvider.tsx';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { AdminLayout } from '../../../frame/AdminLayout.tsx';
import { ListFrame } from '../../../frame/pages/ListFrame.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { DatePicker } from '../../../kit/choices/DatePicker.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { staffReportText } from '../../../locales/features/staffReport.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import type { ReportScreenProps } from '../frame/ReportPage.tsx';
import { StaffTable } from './StaffTable.tsx';
import { createStaffDesk, type StaffState, staffReportView } from './staffDesk.ts';
import '../frame/report.css';
import './staff.css';

type StaffDesk = ReturnType<typeof createStaffDesk>;

/** Each employee, day by day. */
export default function StaffDetailedReport({ onNavigate, onLogout }: ReportScreenProps) {
  const { t } = useLanguage();
  const { calls, dates, status, timers, log } = useShop();
  const canView = useAuth().hasPermission('ACCESS_REPORT_SALES_BY_EMPLOYEE');
  const [desk, state] = useDesk(() =>
    createStaffDesk({ calls: calls.reports, dates, isOnline: status.isOnline, saveFile, timers, log }),
  );
  useEffect(() => (canView ? desk.begin() : undefined), [desk, canView]);
  const view = staffReportView(canView, state);
  const hasTable = view === 'table' || view === 'loading';
  return (
    <AdminLayout
      currentScreen={ScreenId.REPORTS}
      title={staffReportText(t, 'title')}
      back={{ text: t('reports.backToReports'), onBack: () => onNavigate(ScreenId.REPORTS) }}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <ListFrame
        figures={<p className="muted">{staffReportText(t, 'subtitle')}</p>}
        tools={view !== 'hidden' && <StaffFilter desk={desk} state={state} withExports={view === 'table'} />}
      >
        {hasTable ? (
          <StaffTable reply={state.reply} loading={view === 'loading'} />
        ) : (
          <div className="sheet-table">
            <div className="mid">
              {view === 'hidden' && <EmptyState icon={<Lock />} />}
              {view === 'empty' && <EmptyState title={staffReportText(t, 'noBills')} />}
              {(view === 'offline' || view === 'error') && (
                <div className="staff-failed">
                  <ErrorAlert>{staffReportText(t, view)}</ErrorAlert>
                  <Button onClick={() => void desk.load()}>{staffReportText(t, 'retry')}</Button>
                </div>
              )}
            </div>
          </div>
        )}
      </ListFrame>
    </AdminLayout>
  );
}

interface StaffFilterProps {
  readonly desk: StaffDesk;
  readonly state: StaffState;
  readonly withExports: boolean;
}

function StaffFilter({ desk, state, withExports }: StaffFilterProps) {
  const { t } = useLanguage();
  const today = useDates().todayKey();
  const { fromDate, toDate, loading, exporting, rangeProblem, exportProblem } = state;
  const say = useSaid();
  const exports = [
    [ExportType.EXCEL, 'downloadExcel', <FileSpreadsheet key="icon" />],
    [ExportType.PDF, 'downloadPdf', <FileText key="icon" />],
  ] as const;
  return (
    <section className="filter">
      <DatePicker
        label={staffReportText(t, 'from')}
        placeholder={staffReportText(t, 'from')}
        max={today}
        value={fromDate}
        onChange={desk.setFromDate}
      />
      <span>{staffReportText(t, 'to')}</span>
      <DatePicker
        label={staffReportText(t, 'to')}
        placeholder={staffReportText(t, 'to')}
        min={fromDate}
        max={today}
        value={toDate}
        onChange={desk.setToDate}
      />
      <Button size="form" busy={loading} onClick={() => void desk.load()}>
        {staffReportText(t, 'show')}
      </Button>
      {withExports && (
        <>
          <span className="grow" />
          {exports.map(([type, text, icon]) => (
            <Button key={type} kind="outline" size="form" disabled={exporting} onClick={() => void desk.exportAs(type)}>
              {icon}
              {staffReportText(t, 'download')} {staffReportText(t, text)}
            </Button>
          ))}
        </>
      )}
      {[rangeProblem, exportProblem].map(
        (problem, at) =>
          problem !== null && (
            // biome-ignore lint/suspicious/noArrayIndexKey: each has its place
            <small key={at} className="wrong" role="alert">
              {say(problem)}
            </small>
          ),
      )}
    </section>
  );
}
