import type { ReactNode } from 'react';
import type { JsonRecord } from '../../../../../rules/values.ts';
import { ConfirmDialog } from '../../../../kit/over/ConfirmDialog.tsx';
import { ErrorAlert } from '../../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { OptionListDesk, OptionListView } from '../desk/optionListDesk.ts';
import { useReasons } from '../useReasons.tsx';

export interface DeleteQuestionProps {
  readonly desk: OptionListDesk;
  readonly view: OptionListView;
  readonly title: string;
  readonly children: (row: JsonRecord) => ReactNode;
}

/** Stays open with the reason when it was refused. */
export function DeleteQuestion({ desk, view, title, children }: DeleteQuestionProps) {
  const { t } = useLanguage();
  const say = useReasons();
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
        problem={refused !== null && <ErrorAlert>{say([refused])}</ErrorAlert>}
      >
        {children(asked)}
      </ConfirmDialog>
    )
  );
}
