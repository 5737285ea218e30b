import type { ReactNode } from 'react';
import { useSaid } from '../../base/useSaid.tsx';
import { ConfirmDialog } from '../../kit/over/ConfirmDialog.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { ListDesk, ListRow, ListView } from './desk/listDesk.ts';

export interface DeleteQuestionProps<Row extends ListRow> {
  readonly desk: ListDesk<Row>;
  readonly view: ListView<Row>;
  readonly title: string;
  readonly children: (row: Row) => ReactNode;
}

/** When the server refuses the deletion, the dialog stays open and shows the reason. */
export function DeleteQuestion<Row extends ListRow>({ desk, view, title, children }: DeleteQuestionProps<Row>) {
  const { t } = useLanguage();
  const say = useSaid();
  const { asked, deleting, refused } = view;
  return (
    asked && (
      <ConfirmDialog
        open
        title={title}
        confirm={t('common.delete')}
        cancel={t('common.cancel')}
        busy={deleting}
        busyText={t('catalog.deleting')}
        onConfirm={() => void desk.remove()}
        onClose={desk.stopAsking}
        problem={refused !== null && <ErrorAlert>{say(refused)}</ErrorAlert>}
      >
        {children(asked)}
      </ConfirmDialog>
    )
  );
}
