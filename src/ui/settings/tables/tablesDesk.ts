// A restaurant's tables as its owner keeps them. They are written to this computer, so nothing here waits; it can only be out of room.

import type { Table } from '../../base/bills/storedBills.ts';
import { createView } from '../../base/desk.ts';
import type { Told } from '../../frame/lists/desk/reasons.ts';
import type { TableProblem, Tables } from '../../shop/billing/held/tables.ts';

export interface TablesView {
  readonly tables: readonly Table[];
  /** What is being typed; null while no form is open, and without an id for a new table. */
  readonly form: { readonly id: string | null; readonly name: string } | null;
  /** Why it was not saved. */
  readonly problem: TableProblem | null;
  /** Whether this one shall go. */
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
    /** Null: a new one. */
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
