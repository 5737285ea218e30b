import { useShop } from '../../base/ShopProvider.tsx';
import { ScreenId } from '../../base/screenId.ts';
import { useDesk } from '../../base/useDesk.tsx';
import { useSaid } from '../../base/useSaid.tsx';
import { AdminLayout } from '../../frame/AdminLayout.tsx';
import type { OfficeProps } from '../../frame/lists/officeProps.ts';
import { ListFrame } from '../../frame/pages/ListFrame.tsx';
import { Select } from '../../kit/choices/Select.tsx';
import { Toolbar } from '../../kit/data/Toolbar.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { AuditDetailDialog } from './AuditDetailDialog.tsx';
import { AuditFields } from './AuditFields.tsx';
import { AuditTable } from './AuditTable.tsx';
import { AUDIT_PAGE_SIZES, type AuditView, createAuditDesk } from './auditDesk.ts';
import './audit.css';

/** Who signed in, and who changed what. */
export default function AuditList({ onNavigate, onLogout }: OfficeProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const shop = useShop();
  const [desk, view] = useDesk(() => createAuditDesk(shop));
  const { problem, filterProblem, pageSize, shown } = view;
  const count = t('settings.showingEntries', entryNumbers(view));
  return (
    <AdminLayout
      currentScreen={ScreenId.AUDIT_LIST}
      back={{ text: t('settingsHome.backToSettings'), onBack: () => onNavigate(ScreenId.SETTINGS) }}
      title={t('sidebar.auditLog')}
      onNavigate={onNavigate}
      onLogout={onLogout}
    >
      <ListFrame
        filters={<AuditFields desk={desk} view={view} />}
        tools={
          <Toolbar>
            <span>{t('settings.show')}</span>
            <Select
              label={t('settings.entries')}
              options={AUDIT_PAGE_SIZES.map((size) => ({ value: String(size), text: String(size) }))}
              value={String(pageSize)}
              onChange={(size) => void desk.load({ page: 1, pageSize: Number(size) })}
            />
            <span>{t('settings.entries')}</span>
          </Toolbar>
        }
        problem={
          (problem || filterProblem) && (
            <>
              {filterProblem && <ErrorAlert onClose={desk.forgetFilterProblem}>{t(filterProblem)}</ErrorAlert>}
              {problem && <ErrorAlert onClose={desk.forgetProblem}>{say(problem)}</ErrorAlert>}
            </>
          )
        }
      >
        <AuditTable desk={desk} view={view} count={count} />
      </ListFrame>
      {shown && <AuditDetailDialog shown={shown} onClose={desk.close} />}
    </AdminLayout>
  );
}

function entryNumbers({ page, pageSize, entries, info: { totalRecords } }: AuditView) {
  const before = (page - 1) * pageSize;
  return {
    from: totalRecords > 0 ? before + 1 : 0,
    to: Math.min(before + (entries?.length ?? 0), totalRecords),
    total: totalRecords,
  };
}
