import { expect, test } from 'vitest';
import { openPageShop } from '../../../../test/support/pageShop.ts';
import { createTables } from '../../shop/billing/held/tables.ts';
import { createTablesDesk } from './tablesDesk.ts';

function openTables(stored?: string) {
  const { shop } = openPageShop({ stored: { businessId: '7', ...(stored !== undefined && { 'posTables:7': stored }) } });
  let at = 0;
  const store = createTables({ ...shop, now: () => (at += 1) });
  const desk = createTablesDesk(store);
  const save = (name: string) => {
    desk.type(name);
    desk.save();
    return desk.view().problem;
  };
  return { desk, store, save, names: () => desk.view().tables.map(({ name }) => name) };
}

test('tables are added, renamed and deleted, and a refused name stays in the form', () => {
  const { desk, store, save, names } = openTables('no list');
  desk.edit(null);
  expect(save('  ')).toBe('required');
  expect(save(' Table 5 ')).toBeNull();
  expect(desk.view()).toMatchObject({ form: null, done: { key: 'settings.tableSaved' } });

  desk.edit(null);
  expect(save('table 5')).toBe('duplicate');
  expect(desk.view().form).toEqual({ id: null, name: 'table 5' });
  desk.type('table 6');
  expect(desk.view().problem).toBeNull();
  desk.save();

  const [five, six] = desk.view().tables;
  desk.edit(five ?? null);
  expect(save('TABLE 5')).toBeNull();
  desk.edit(six ?? null);
  desk.ask(six ?? null);
  desk.remove();
  expect(desk.view()).toMatchObject({ form: null, asked: null, done: { key: 'settings.tableDeleted' } });
  expect(names()).toEqual(['TABLE 5']);
  expect(store.readTables()).toEqual(desk.view().tables);
});

test('saving a table that another window has deleted creates it again', () => {
  const { desk, store, save, names } = openTables(JSON.stringify([{ id: 'a', name: 'Patio' }]));
  desk.edit(desk.view().tables[0] ?? null);
  store.deleteTable('a');
  expect(save('Garden')).toBeNull();
  expect(names()).toEqual(['Garden']);
});

test('a table that can’t be stored is not reported as saved or deleted', () => {
  const { desk, store } = openTables();
  const full = createTablesDesk({ ...store, saveTable: () => 'notSaved', deleteTable: () => 'notSaved' });
  full.edit(null);
  full.type('Patio');
  full.save();
  full.ask({ id: 'a', name: 'Patio' });
  full.remove();
  expect(full.view()).toMatchObject({ problem: 'notSaved', notDeleted: true, form: { name: 'Patio' }, done: null });
  expect(desk.view().tables).toEqual([]);
});
