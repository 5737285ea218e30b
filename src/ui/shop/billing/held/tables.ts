// The tables of a restaurant. The server knows none of them: each counter keeps its own list, and a held bill sits at the table whose name it
// bears.

import type { BusinessKeys } from '../../../base/bills/businessKeys.ts';
import { type HeldLink, readTableList, type Table } from '../../../base/bills/storedBills.ts';
import { type PageStore, readStoredJson } from '../../../base/pageStore.ts';

/** `notSaved`: no business is chosen, or the storage is full. */
export type TableProblem = 'required' | 'duplicate' | 'notSaved';

export interface TablesDeps {
  readonly store: PageStore;
  readonly businessKeys: Pick<BusinessKeys, 'scopedKey'>;
  /** Epoch ms. */
  readonly now: () => number;
  readonly newUuid: () => string;
}

export interface Tables {
  /** In the order in which they were added. */
  readTables(): readonly Table[];
  /** Renames a table, or adds one when `id` is null. Returns null when it was saved. */
  saveTable(id: string | null, name: string): TableProblem | null;
  deleteTable(id: string): TableProblem | null;
}

export const TABLE_NAME_MAX_LENGTH = 40;

const plain = (name: string) => name.trim().toLowerCase();

/** `skip`: the table that is being renamed. */
export function tableNameProblem(name: string, tables: readonly Table[], skip: string | null = null): TableProblem | null {
  if (plain(name) === '') return 'required';
  return tables.some((table) => table.id !== skip && plain(table.name) === plain(name)) ? 'duplicate' : null;
}

export const tableOfBill = ({ title }: Pick<HeldLink, 'title'>, tables: readonly Table[]): Table | null =>
  (plain(title) !== '' && tables.find(({ name }) => plain(name) === plain(title))) || null;

export function createTables({ store, businessKeys, now, newUuid }: TablesDeps): Tables {
  const keyOf = () => businessKeys.scopedKey('posTables');

  function readTables(): readonly Table[] {
    const key = keyOf();
    return key === null ? [] : readTableList(readStoredJson(store, key));
  }

  function write(tables: readonly Table[]): TableProblem | null {
    const key = keyOf();
    return key !== null && store.set(key, JSON.stringify(tables)) ? null : 'notSaved';
  }

  return Object.freeze<Tables>({
    readTables,
    saveTable(id, typed) {
      const tables = readTables();
      const problem = tableNameProblem(typed, tables, id);
      if (problem) return problem;
      const name = typed.trim().slice(0, TABLE_NAME_MAX_LENGTH);
      const saved = { id: id ?? `t${now().toString(36)}${newUuid().slice(0, 4)}`, name };
      const isThere = tables.some((table) => table.id === id); // another window may have deleted it meanwhile
      return write(isThere ? tables.map((table) => (table.id === id ? saved : table)) : [...tables, saved]);
    },
    deleteTable: (id) => write(readTables().filter((table) => table.id !== id)),
  });
}
