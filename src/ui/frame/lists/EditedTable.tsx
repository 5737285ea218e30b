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
  /** Over the buttons of the rows. */
  readonly actionsHead: string;
  /** What stands there in their place; null for a row that has them. */
  readonly fixedText?: (row: Row) => string | null;
  readonly formTitle: string;
  readonly deleteTitle: string;
  /** The name of the row follows, and a question mark. */
  readonly deleteWords: string;
}

/** A table with the dialogs in which its rows are written down and deleted. `children`: the fields. */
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
