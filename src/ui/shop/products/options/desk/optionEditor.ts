// Which option is being written down. The dialog may be closed while it is saved: the save goes on, and the list tells how it ended.

import type { JsonRecord } from '../../../../../rules/values.ts';
import { createView, type Shown } from '../../../../base/desk.ts';
import type { FormKind, OptionForm } from '../kinds/optionKind.ts';
import { createOptionFormDesk, type OptionFormDeps, type OptionFormDesk } from './optionFormDesk.ts';
import type { OptionListDesk } from './optionListDesk.ts';

export interface OptionEditorView<Form> {
  /** Null: no dialog is open. */
  readonly form: OptionFormDesk<Form> | null;
  /** One save at a time, whichever dialog is open by now. */
  readonly saving: boolean;
}

export interface OptionEditor<Form> extends Shown<OptionEditorView<Form>> {
  /** Null: a new one. */
  edit(row: JsonRecord | null): void;
  close(): void;
  save(): Promise<void>;
}

export function createOptionEditor<Form extends OptionForm>(
  kind: FormKind<Form>,
  list: Pick<OptionListDesk, 'load' | 'tell' | 'complain'>,
  deps: OptionFormDeps,
): OptionEditor<Form> {
  const { view, subscribe, change } = createView<OptionEditorView<Form>>({ form: null, saving: false });
  return Object.freeze<OptionEditor<Form>>({
    view,
    subscribe,
    edit: (row) => change({ form: createOptionFormDesk(kind, row, deps) }),
    close: () => change({ form: null }),
    async save() {
      const { form, saving } = view();
      if (!form || saving) return;
      change({ saving: true });
      const saved = await form.save();
      const isOpen = view().form === form;
      change({ saving: false, ...(saved && isOpen && { form: null }) });
      if (saved) {
        list.tell({ key: (form.edited ? kind.update : kind.create).done, params: { name: String(saved.name) } });
        void list.load();
      } else if (!isOpen) {
        for (const reason of form.view().reasons) list.complain(reason);
      }
    },
  });
}
