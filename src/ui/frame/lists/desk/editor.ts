// Opens and closes the dialog in which a row is edited. It may be closed during a save: the save goes on, and the list reports the result.

import type { Log } from '../../../../contracts/log.ts';
import { createView, type Desk } from '../../../base/desk.ts';
import { createFormDesk, type FormDesk, type FormSource, type NamedForm } from './formDesk.ts';
import type { ListDesk, ListRow } from './listDesk.ts';

export interface EditorView<Row, Form> {
  /** Null while no dialog is open. */
  readonly form: FormDesk<Row, Form> | null;
  /** Only one save runs at a time, even when another dialog was opened meanwhile. */
  readonly saving: boolean;
}

export interface Editor<Row, Form> extends Desk<EditorView<Row, Form>> {
  /** Null creates a new row. */
  edit(row: Row | null): void;
  close(): void;
  save(): Promise<void>;
}

export function createEditor<Row extends ListRow, Form extends NamedForm>(
  source: FormSource<Row, Form>,
  list: Pick<ListDesk<Row>, 'load' | 'tell' | 'complain'>,
  log: Log,
): Editor<Row, Form> {
  const { view, subscribe, change } = createView<EditorView<Row, Form>>({ form: null, saving: false });
  return Object.freeze<Editor<Row, Form>>({
    view,
    subscribe,
    open: () => () => change({ form: null }), // the dialog closes together with its page
    edit: (row) => change({ form: createFormDesk(source, row, log) }),
    close: () => change({ form: null }),
    async save() {
      const { form, saving } = view();
      if (!form || saving) return;
      change({ saving: true });
      const isSaved = (await form.save()) !== null;
      const isOpen = view().form === form;
      change({ saving: false, ...(isSaved && isOpen && { form: null }) });
      if (isSaved) {
        list.tell({ key: source[form.edited ? 'update' : 'create'].done, values: { name: form.view().form.name.trim() } });
        void list.load();
        return;
      }
      const { reasons, isUnanswered } = form.view();
      if (isUnanswered) await list.load(); // the message tells the user to look at the list
      if (!isOpen) for (const reason of reasons) list.complain(reason);
    },
  });
}
