import { Lock, MessageCircle, Printer, RefreshCw, Settings } from 'lucide-react';
import { useEffect, useState } from 'react';
import type { ReorderReply } from '../../../../../rules/shop/reports/reorderReply.ts';
import { whatsAppChatLink } from '../../../../base/links/chatLink.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import { ScreenId } from '../../../../base/screenId.ts';
import { useDesk } from '../../../../base/useDesk.tsx';
import { AdminLayout } from '../../../../frame/AdminLayout.tsx';
import { ListFrame } from '../../../../frame/pages/ListFrame.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { Toolbar } from '../../../../kit/data/Toolbar.tsx';
import { EmptyState } from '../../../../kit/empty/EmptyState.tsx';
import { ErrorAlert } from '../../../../kit/says/ErrorAlert.tsx';
import { reorderText } from '../../../../locales/features/reorder.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../../session/auth/AuthProvider.tsx';
import type { ReportScreenProps } from '../../frame/ReportPage.tsx';
import { ReorderSettingsDialog } from './ReorderSettingsDialog.tsx';
import { ReorderTable } from './ReorderTable.tsx';
import { createReorderDesk, reorderView } from './reorderDesk.ts';
import { reorderShareText } from './reorderTexts.ts';
import { useReorderPrinter } from './useReorderPrinter.tsx';
import './reorder.css';

/** What to buy before it runs out. */
export default function ReorderListScreen({ onNavigate, onLogout }: ReportScreenProps) {
  const { t } = useLanguage();
  const { calls, status, timers, log } = useShop();
  const canView = useAuth().hasPermission('ACCESS_REPORT_STOCK_OUT_LOW_STOCK_ALERT');
  const [desk, state] = useDesk(() => createReorderDesk({ ...calls.reports, isOnline: status.isOnline, timers, log }));
  const [editing, setEditing] = useState(false);
  useEffect(() => (canView ? desk.begin() : undefined), [desk, canView]);
  const view = reorderView(canView, state);
  const reply = 'reply' in view ? view.reply : null;
  return (
    <AdminLayout
      currentScreen={ScreenId.REPORTS}
      title={reorderText(t, 'title')}
      back={{ text: t('reports.backToReports'), onBack: () => onNavigate(ScreenId.REPORTS) }}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <ListFrame
        tools={
          reply && (
            <ReorderBar
              reply={reply}
              hasList={view.kind === 'list'}
              loading={state.loading}
              onRefresh={() => void desk.load(true)}
              onSettings={() => setEditing(true)}
            />
          )
        }
        problem={
          <>
            {state.justSaved && <ErrorAlert kind="done">{reorderText(t, 'saved')}</ErrorAlert>}
            {view.kind === 'list' && view.isRough && <ErrorAlert kind="info">{reorderText(t, 'littleHistory')}</ErrorAlert>}
          </>
        }
      >
        {view.kind === 'list' || view.kind === 'loading' ? (
          <ReorderTable reply={reply} />
        ) : (
          <div className="sheet-table">
            <div className="mid">
              {view.kind === 'hidden' && <EmptyState icon={<Lock />} />}
              {(view.kind === 'offline' || view.kind === 'error') && (
                <div className="reorder-failed">
                  <ErrorAlert>{reorderText(t, view.kind)}</ErrorAlert>
                  <Button onClick={() => void desk.load()}>{reorderText(t, 'retry')}</Button>
                </div>
              )}
              {view.kind === 'stockOff' && (
                <EmptyState title={reorderText(t, 'stockOff')}>
                  <Button onClick={() => onNavigate(ScreenId.PRODUCTS)}>{reorderText(t, 'openSettings')}</Button>
                </EmptyState>
              )}
              {(view.kind === 'littleHistory' || view.kind === 'nothing') && <EmptyState title={reorderText(t, view.kind)} />}
            </div>
          </div>
        )}
        {view.kind === 'list' && <p className="muted">{reorderText(t, 'limits')}</p>}
      </ListFrame>
      {editing && reply && (
        <ReorderSettingsDialog
          settings={reply.settings}
          onClose={() => setEditing(false)}
          onSaved={(saved) => {
            setEditing(false);
            desk.settingsSaved(saved);
          }}
        />
      )}
    </AdminLayout>
  );
}

interface ReorderBarProps {
  readonly reply: ReorderReply;
  /** True when there is a list to share and print. */
  readonly hasList: boolean;
  readonly loading: boolean;
  readonly onRefresh: () => void;
  readonly onSettings: () => void;
}

function ReorderBar({ reply, hasList, loading, onRefresh, onSettings }: ReorderBarProps) {
  const { t } = useLanguage();
  const { dates } = useShop();
  const printReorderList = useReorderPrinter();
  const { generatedAtUtc: at, settings, canEditSettings } = reply;
  const share = () => {
    const message = reorderShareText(t, reply, '', dates.formatDateText(dates.todayKey()));
    open(whatsAppChatLink(message), '_blank', 'noopener,noreferrer');
  };
  return (
    <Toolbar
      end={
        <>
          {hasList && (
            <>
              <Button kind="outline" size="form" onClick={share}>
                <MessageCircle />
                {reorderText(t, 'share')}
              </Button>
              <Button kind="outline" size="form" onClick={() => printReorderList(reply)}>
                <Printer />
                {reorderText(t, 'print')}
              </Button>
            </>
          )}
          <Button kind="outline" size="form" busy={loading} onClick={onRefresh}>
            <RefreshCw />
            {reorderText(t, 'refresh')}
          </Button>
          {canEditSettings && (
            <Button kind="outline" size="form" onClick={onSettings}>
              <Settings />
              {reorderText(t, 'settings')}
            </Button>
          )}
        </>
      }
    >
      <p className="reorder-about">
        {reorderText(t, 'subtitle', { days: settings.windowDays })}
        {at !== null && (
          <>
            {' · '}
            <span>{reorderText(t, 'updated', { time: dates.formatDateTime(at) })}</span>
          </>
        )}
      </p>
    </Toolbar>
  );
}
