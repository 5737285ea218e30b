// Edits the tables of a restaurant. They are stored on this computer, so saving takes no time and fails only when the storage is full.

import type { Table } from '../../base/bills/storedBills.ts';
import { createView } from '../../base/desk.ts';
import type { Told } from '../../frame/lists/desk/reasons.ts';
import type { TableProblem, Tables } from '../../shop/billing/held/tables.ts';

export interface TablesView {
  readonly tables: readonly Table[];
  /** The typed values; null while no form is open. A new table has no id. */
  readonly form: { readonly id: string | null; readonly name: string } | null;
  /** Why it was not saved. */
  readonly problem: TableProblem | null;
  /** The table that the user is asked about before it is deleted. */
  readonly asked: Table | null;
  readonly notDeleted: boolean;
  readonly done: Told | null;
}

export function createTablesDesk({ readTables, saveTable, deleteTable }: Tables) {
  const { change, ...shown } = createView<TablesView>({
    tables: readTables(),
    form: null,
    problem: null,
    asked: null,
    notDeleted: false,
    done: null,
  });

  return Object.freeze({
    ...shown,
    /** Null creates a new table. */
    edit: (table: Table | null) => change({ form: { id: table?.id ?? null, name: table?.name ?? '' }, problem: null }),
    type(name: string) {
      const { form } = shown.view();
      if (form) change({ form: { ...form, name }, problem: null });
    },
    close: () => change({ form: null }),
    save() {
      const { form } = shown.view();
      if (!form) return;
      const problem = saveTable(form.id, form.name);
      change(problem ? { problem } : { tables: readTables(), form: null, done: { key: 'settings.tableSaved' } });
    },
    ask: (asked: Table | null) => change({ asked, notDeleted: false }),
    remove() {
      const { asked, form } = shown.view();
      if (!asked) return;
      if (deleteTable(asked.id)) return change({ notDeleted: true });
      change({
        tables: readTables(),
        asked: null,
        done: { key: 'settings.tableDeleted' },
        ...(form?.id === asked.id && { form: null }),
      });
    },
    forgetDone: () => change({ done: null }),
  });
}

export type TablesDesk = ReturnType<typeof createTablesDesk>;
