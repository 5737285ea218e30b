import type { ReactNode } from 'react';
import { Button } from '../../kit/buttons/Button.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import './lists.css';

/** `name` is part of the buttons' names for screen readers. */
export interface RowButtonsProps<Row extends { readonly name: string }> {
  readonly row: Row;
  /** Null when the user may not do this. */
  readonly onEdit: ((row: Row) => void) | null;
  readonly onDelete: ((row: Row) => void) | null;
  /** Buttons for further actions. */
  readonly children?: ReactNode;
}

export function RowButtons<Row extends { readonly name: string }>({ row, onEdit, onDelete, children }: RowButtonsProps<Row>) {
  const { t } = useLanguage();
  const { name } = row;
  return (
    <span className="rowButtons">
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
