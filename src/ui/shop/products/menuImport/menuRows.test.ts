import { expect, test } from 'vitest';
import { memoryPageStore } from '../../../../../test/support/memoryPageStore.ts';
import { MAX_KV_VALUE_CHARS } from '../../../../contracts/pageStorage.ts';
import { readAddedMenu } from '../../../../rules/shop/products/addedMenu.ts';
import { createBusinessKeys } from '../../../base/bills/businessKeys.ts';
import { createTranslations, type Translate } from '../../../locales/translate.ts';
import { createImportKeeper } from './keptImport.ts';
import { EMPTY_CELLS, MENU_ROWS_MAX, type MenuCells, type RowRules, readRowsOf, validateMenuRows } from './rows/menuRows.ts';
import { translateRowIssue } from './rows/rowIssues.ts';
import { saveMenuRows } from './rows/saveMenuRows.ts';

const TEA: MenuCells = { ...EMPTY_CELLS, name: ' Tea ', price: '1.5' };
const NO_CODES: RowRules = { barcodeRequired: false, skuRequired: false };

test('a menu row is sent in the form that the cloud expects', () => {
  const full = { ...TEA, category: ' Drinks', barcode: '20000015', sku: 'T1', tax: 'GST 5%', openingStock: '12,5' };
  expect(validateMenuRows([TEA, full], NO_CODES)).toEqual({
    rows: [
      { category: 'Menu', name: 'Tea', price: 1.5, description: null, barcode: null, tax: null, openingStock: null },
      {
        category: 'Drinks',
        name: 'Tea',
        price: 1.5,
        description: null,
        barcode: '20000015',
        sku: 'T1',
        tax: 'GST 5%',
        openingStock: 125,
      },
    ],
  });
});

test.each<[Partial<MenuCells>, string | null]>([
  [{ name: ' ' }, 'name'],
  [{ price: '' }, 'price'],
  [{ price: '-1' }, 'price'],
  [{ price: '1,000' }, 'price'],
  [{ price: '0' }, null],
  [{ openingStock: '1.2345' }, 'stock'],
  [{ openingStock: '-2' }, 'stock'],
  [{ openingStock: '2.' }, 'stock'],
  [{ barcode: '1'.repeat(21) }, 'barcode'],
  [{ sku: 'x'.repeat(13) }, 'skuLong'],
])('a row with %j has the fault %s', (cells, fault) => {
  const checked = validateMenuRows([TEA, { ...TEA, ...cells }], NO_CODES);
  expect('fault' in checked ? [checked.fault, checked.at] : null).toEqual(fault && [fault, 1]);
});

test('the codes that the shop requires are required here too, and an empty menu is refused', () => {
  expect(validateMenuRows([TEA], { barcodeRequired: true, skuRequired: true })).toMatchObject({ fault: 'barcodeRequired' });
  expect(validateMenuRows([TEA], { ...NO_CODES, skuRequired: true })).toMatchObject({ fault: 'skuRequired', name: 'Tea' });
  expect(validateMenuRows([], NO_CODES)).toMatchObject({ fault: 'none' });
});

test('rows are read from an answer of any shape, and an unreadable one gives none', () => {
  const row = { name: 'Tea', price: 2, issues: ['Already in your menu', 7], confidence: 81.6 };
  const [read] = readRowsOf({ rows: [row, null] });
  expect(read).toEqual({ cells: { ...EMPTY_CELLS, name: 'Tea', price: '2' }, issues: ['Already in your menu'], accuracy: 82 });
  expect([readRowsOf([row]).length, readRowsOf(null), readRowsOf({ rows: 'x' })]).toEqual([1, [], []]);
});

const rows = (count: number) => {
  const checked = validateMenuRows(Array<MenuCells>(count).fill(TEA), NO_CODES);
  return 'rows' in checked ? checked.rows : [];
};

test('250 items are saved in three batches, and a batch that fails is the last', async () => {
  const sent: number[] = [];
  const told: string[] = [];
  const save = (failsAt: number) =>
    saveMenuRows(rows(250), {
      onProgress: (done, total) => told.push(`${done}/${total}`),
      async send(batch) {
        if (sent.push(batch.length) === failsAt) throw new Error('offline');
        return readAddedMenu({ added: batch.length, skipped: 1 });
      },
    });
  expect(await save(0)).toMatchObject({ done: 250, error: null, result: { added: 250, skipped: 3 } });
  expect([sent, told]).toEqual([
    [100, 100, 50],
    ['0/250', '100/250', '200/250', '250/250'],
  ]);
  sent.length = 0;
  expect(await save(2)).toMatchObject({ done: 100, error: new Error('offline'), result: { added: 100 } });
  expect(sent).toHaveLength(2);
});

const { translate } = createTranslations({ loaders: {}, taxMode: () => 'GST' });
const t = ((key: string, values, own) => translate('en', key, values, own)) as Translate;

test.each([
  ['The item name is longer than 60 characters', 'Item name is longer than 60 characters'],
  ['"Tea, "hot"": Already in your menu', 'Tea, "hot": Already in your menu'],
  ['"Tea": sku code T-1 is already used', 'Tea: Another item uses this SKU'],
  ['tax "GST 7%" not found.', 'Tax "GST 7%" not found (add it in Settings → Taxes)'],
  [' Something new ', 'Something new'],
])('the server’s remark %s is shown as %s', (said, shown) => {
  expect(translateRowIssue(t, said)).toBe(shown);
});

test('the longest menu fits into the storage of this computer', () => {
  const store = memoryPageStore({ businessId: '7' });
  const keeper = createImportKeeper(store, createBusinessKeys(store));
  const cells = {
    ...TEA,
    name: 'Grilled vegetables with rice',
    category: 'Main courses',
    barcode: '8906001234567',
    price: '12.50',
  };
  const row = { cells, issues: ['Already in your menu'], accuracy: null, chosen: false };
  const kept = { fileName: 'menu.xlsx', firstPages: null, rows: Array(MENU_ROWS_MAX).fill(row), added: 3, jobId: null };
  keeper.keep(kept);
  expect(keeper.find()).toEqual(kept);
  expect(store.get('zelmar.menuImport.rows:7')?.length).toBeLessThan(MAX_KV_VALUE_CHARS);
});
