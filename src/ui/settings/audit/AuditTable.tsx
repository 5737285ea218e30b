import { useMemo } from 'react';
import type { AuditEntry } from '../../base/api/audit.ts';
import { EmptyList } from '../../frame/pages/EmptyList.tsx';
import { type Column, DataTable } from '../../kit/data/DataTable.tsx';
import { Pager } from '../../kit/data/Pager.tsx';
import { Badge } from '../../kit/says/Badge.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { AuditDesk, AuditView } from './auditDesk.ts';
import { auditActionBadgeClass } from './auditWords.ts';

export interface AuditTableProps {
  readonly desk: AuditDesk;
  readonly view: AuditView;
  /** "Showing 1 to 10 of 42 entries". */
  readonly count: string;
}

const DASH = '—';

export function AuditTable({ desk, view: { entries, isLoading, page, info }, count }: AuditTableProps) {
  const { t } = useLanguage();
  const columns = useColumns();
  const open = useMemo(
    () => ({ head: t('columns.action'), text: t('settings.viewWord'), onOpen: (entry: AuditEntry) => void desk.show(entry) }),
    [t, desk],
  );
  const hasFailed = entries === null && !isLoading;
  return (
    <DataTable
      label={t('sidebar.auditLog')}
      columns={columns}
      rows={hasFailed ? [] : entries}
      loading={isLoading}
      keyOf={({ id }) => String(id)}
      open={open}
      empty={
        <EmptyList
          none={t('settings.noAuditEntries')}
          failed={hasFailed && t('settings.failedLoadAudit')}
          onRetry={() => void desk.load()}
        />
      }
      pager={
        <Pager
          page={page}
          pages={info.totalPages}
          onPage={(next) => void desk.load({ page: next })}
          text={count}
          previous={t('settings.previous')}
          next={t('settings.next')}
        />
      }
    />
  );
}

function useColumns(): readonly Column<AuditEntry>[] {
  const { t } = useLanguage();
  return useMemo(
    () => [
      { id: 'id', head: '#', cell: ({ id }) => id, snug: true },
      {
        id: 'type',
        head: t('columns.type'),
        cell: ({ module, action }) => `${module} ${t('settings.isWord')} ${action}`,
        bold: true,
      },
      {
        id: 'description',
        head: t('columns.description'),
        fills: true,
        cell: ({ description }) => (
          <div className="cut" dir="auto" title={description}>
            {description || DASH}
          </div>
        ),
      },
      {
        id: 'user',
        head: t('columns.user'),
        cell: ({ userId, userName }) => (userId === 0 ? t('settings.systemUser') : <span dir="auto">{userName || DASH}</span>),
      },
      {
        id: 'action',
        head: t('columns.action'),
        cell: ({ actionCode, action }) => <Badge kind={auditActionBadgeClass(actionCode)}>{action}</Badge>,
      },
      { id: 'time', head: t('columns.updatedTime'), cell: ({ time }) => <span className="num">{time}</span> },
    ],
    [t],
  );
}
