import type { ReactNode } from 'react';
import type { AuditDetail } from '../../base/api/audit.ts';
import { useSaid } from '../../base/useSaid.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { KeyValueList } from '../../kit/data/KeyValueList.tsx';
import { Dialog } from '../../kit/over/Dialog.tsx';
import { Badge } from '../../kit/says/Badge.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { DetailSkeleton } from '../../kit/skeletons/DetailSkeleton.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { ShownEntry } from './auditDesk.ts';
import { auditActionBadgeClass, auditChannelName } from './auditWords.ts';

export interface AuditDetailDialogProps {
  readonly shown: ShownEntry;
  readonly onClose: () => void;
}

const DASH = '—';

/** One entry of the log, and what each field held before and after. */
export function AuditDetailDialog({ shown: { entry, detail, problem }, onClose }: AuditDetailDialogProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const channel = detail?.channel ?? entry.channel;
  const text = (value: string): ReactNode => <span dir="auto">{value || DASH}</span>;
  return (
    <Dialog
      open
      width="wide"
      className="audit-detail"
      title={t('settings.auditDetailTitle', { id: entry.id })}
      onClose={onClose}
      footer={
        <Button kind="outline" onClick={onClose}>
          {t('common.close')}
        </Button>
      }
    >
      <KeyValueList
        facts={[
          { label: t('columns.description'), value: text(entry.description) },
          { label: t('columns.module'), value: <Badge kind="info">{entry.module}</Badge> },
          { label: t('columns.action'), value: <Badge kind={auditActionBadgeClass(entry.actionCode)}>{entry.action}</Badge> },
          { label: t('columns.user'), value: text(entry.userName) },
          { label: t('columns.date'), value: <span className="num">{entry.time}</span> },
          { label: t('columns.channel'), value: channel === null ? DASH : t(auditChannelName(channel), { type: channel }) },
          { label: t('columns.ipAddress'), value: <span className="num">{detail?.ipAddress || entry.ipAddress || DASH}</span> },
        ]}
      />
      {problem && <ErrorAlert>{say(problem)}</ErrorAlert>}
      {!problem && !detail && <DetailSkeleton rows={2} showHeader={false} />}
      {detail && <Changes changes={detail.changes} />}
    </Dialog>
  );
}

function Changes({ changes }: Pick<AuditDetail, 'changes'>) {
  const { t } = useLanguage();
  if (changes.length === 0) return <p className="none">{t('settings.noFieldChanges')}</p>;
  return (
    <table className="data-table">
      <thead>
        <tr>
          <th scope="col">{t('columns.field')}</th>
          <th scope="col">{t('columns.oldValue')}</th>
          <th scope="col">{t('columns.fieldValue')}</th>
        </tr>
      </thead>
      <tbody>
        {changes.map(({ field, oldValue, newValue }, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a field may come twice, and the list never changes
          <tr key={at}>
            <td className="names">{field}</td>
            <td dir="auto">{oldValue || DASH}</td>
            <td dir="auto">{newValue || DASH}</td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}
