import { useMemo } from 'react';
import { DeleteQuestion } from './DeleteQuestion.tsx';
import type { ListRow } from './desk/listDesk.ts';
import { FormDialog, type FormDialogProps } from './FormDialog.tsx';
import { ListTable, type ListTableProps } from './ListTable.tsx';
import { RowButtons } from './RowButtons.tsx';
import type { EditedList } from './useEditedList.tsx';

export interface EditedTableProps<Row extends ListRow, Form>
  extends Omit<ListTableProps<Row>, 'desk' | 'view'>,
    Pick<FormDialogProps<Row, Form>, 'className' | 'children'> {
  readonly list: EditedList<Row, Form>;
  /** The head of the column with the buttons. */
  readonly actionsHead: string;
  /** The text instead of the buttons, for rows that can't be edited; null for all others. */
  readonly fixedText?: (row: Row) => string | null;
  readonly formTitle: string;
  readonly deleteTitle: string;
  /** The question; the row's name and a question mark are added to it. */
  readonly deleteWords: string;
}

/** A table with the dialogs in which its rows are edited and deleted. `children` renders the fields. */
export function EditedTable<Row extends ListRow & { readonly name: string }, Form>(props: EditedTableProps<Row, Form>) {
  const { list, columns, actionsHead, fixedText, formTitle, className, deleteTitle, deleteWords, children, ...table } = props;
  const { may, desk, view, editor, form, saving } = list;
  const onEdit = may.edit ? editor.edit : null;
  const onDelete = may.remove ? desk.ask : null;
  const withButtons = useMemo(() => {
    if (!onEdit && !onDelete) return columns;
    const cell = (row: Row) => fixedText?.(row) ?? <RowButtons row={row} onEdit={onEdit} onDelete={onDelete} />;
    return [...columns, { id: 'actions', head: actionsHead, cell }];
  }, [columns, actionsHead, fixedText, onEdit, onDelete]);
  return (
    <>
      <ListTable {...table} desk={desk} view={view} columns={withButtons} />
      {form && (
        <FormDialog editor={editor} form={form} saving={saving} title={formTitle} {...(className && { className })}>
          {children}
        </FormDialog>
      )}
      <DeleteQuestion desk={desk} view={view} title={deleteTitle}>
        {({ name }) => (
          <>
            {deleteWords} <b dir="auto">{name}</b>?
          </>
        )}
      </DeleteQuestion>
    </>
  );
}
