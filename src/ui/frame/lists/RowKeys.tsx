import type { ReactNode } from 'react';
import { Button } from '../../kit/keys/Button.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { ListRow } from './desk/listDesk.ts';
import './lists.css';

export interface RowKeysProps<Row extends ListRow> {
  readonly row: Row;
  /** Null for who may not. */
  readonly onEdit: ((row: Row) => void) | null;
  readonly onDelete: ((row: Row) => void) | null;
  /** What else can be done with it. */
  readonly children?: ReactNode;
}

export function RowKeys<Row extends ListRow>({ row, onEdit, onDelete, children }: RowKeysProps<Row>) {
  const { t } = useLanguage();
  const name = String(row.name ?? '');
  return (
    <span className="rowKeys">
      {onEdit && (
        <Button kind="text" size="row" aria-label={`${t('common.edit')} ${name}`} onClick={() => onEdit(row)}>
          {t('common.edit')}
        </Button>
      )}
      {children}
      {onDelete && (
        <Button kind="text" size="row" danger aria-label={`${t('common.delete')} ${name}`} onClick={() => onDelete(row)}>
          {t('common.delete')}
        </Button>
      )}
    </span>
  );
}
