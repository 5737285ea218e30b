import type { JsonRecord } from '../../../../../rules/values.ts';
import { Button } from '../../../../kit/keys/Button.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';

export interface RowKeysProps {
  readonly row: JsonRecord;
  /** Null for who may not. */
  readonly onEdit: ((row: JsonRecord) => void) | null;
  readonly onDelete: ((row: JsonRecord) => void) | null;
}

export function RowKeys({ row, onEdit, onDelete }: RowKeysProps) {
  const { t } = useLanguage();
  const name = String(row.name ?? '');
  return (
    <span className="rowKeys">
      {onEdit && (
        <Button kind="text" size="row" aria-label={`${t('common.edit')} ${name}`} onClick={() => onEdit(row)}>
          {t('common.edit')}
        </Button>
      )}
      {onDelete && (
        <Button kind="text" size="row" danger aria-label={`${t('common.delete')} ${name}`} onClick={() => onDelete(row)}>
          {t('common.delete')}
        </Button>
      )}
    </span>
  );
}
