// Imports a whole menu. A table is read at once, a photo in a background job; the products are then added row by row, and the
// reply tells which rows were skipped, and why.

import type { JsonRecord } from '../../../src/rules/values.ts';
import { recordsOf } from '../../../src/rules/values.ts';
import type { Cells, UploadedFile } from '../../http/uploadedFile.ts';
import type { Cloud } from '../../state/cloud.ts';
import { beginReading, lookAtReading } from '../../state/readings.ts';
import { type Product, Way } from '../../state/records.ts';
import { createItemCheck, type ImportedItem } from '../../trade/importedItem.ts';
import type { Call, Endpoint, Reply } from '../endpoint.ts';
import { refuse, success } from '../replies.ts';

const MAX_ROWS = 100; // in one call
const CREATE = ['ACCESS_PRODUCT_CREATE'] as const;
const TITLES = Object.freeze({
  category: /categ/i,
  name: /item|name/i,
  price: /price/i,
  description: /desc/i,
  barcode: /barcode/i,
  tax: /tax/i,
  openingStock: /stock/i,
  sku: /sku/i,
});
const COLUMNS = Object.keys(TITLES) as (keyof typeof TITLES)[];

const PHOTOGRAPHED: JsonRecord = Object.freeze({
  rows: [
    { category: 'Starters', name: 'Tomato soup', price: 90, confidence: 96 },
    {
      category: 'Starters',
      name: 'Onion rings',
      price: 1200,
      confidence: 61,
      issues: ['Check the price (decimal may be missing)'],
    },
    { category: 'Mains', name: 'Vegetable pulao', price: 180, description: 'With raita', confidence: 92 },
  ],
  ocr: { engine: 'sandbox', seconds: 1, lowConfidenceRows: 1, pagesRead: 1, pagesTotal: 1 },
});

/** Finds the columns by their titles if the first row has any, else uses the order of the template. */
function itemsIn(cells: Cells): readonly JsonRecord[] {
  const filled = cells.filter((row) => row.some((cell) => cell !== ''));
  const titles = filled[0] ?? [];
  const named = COLUMNS.map((column) => titles.findIndex((title) => TITLES[column].test(title)));
  const isNamed = (named[1] ?? -1) >= 0 && (named[2] ?? -1) >= 0;
  return filled
    .slice(isNamed ? 1 : 0)
    .map((row) => Object.fromEntries(COLUMNS.map((column, at) => [column, row[isNamed ? (named[at] ?? -1) : at] ?? ''])))
    .filter(({ name, price }) => name !== '' || price !== '');
}

function readTable({ cells }: UploadedFile, check: (row: JsonRecord) => ImportedItem): Reply {
  if (!cells) return refuse('This file is no table that can be read. Save it again as .xlsx or .csv.', { reason: 'unreadable' });
  const items = itemsIn(cells);
  if (items.length === 0) return refuse('There are no items in this file.', { reason: 'nothingFound' });
  const rows = items.map((item) => {
    const { price, openingStock, faults, doubts } = check(item);
    const numbers = faults.length === 0 && { price, openingStock: openingStock ?? '' }; // without the commas that people type
    return { ...item, ...numbers, issues: [...faults, ...doubts] };
  });
  return success({ data: rows });
}

export function menuImportCalls(cloud: Cloud): Endpoint[] {
  const { readings, tables } = cloud;

  const categoryOf = ({ business: { businessId }, author }: Call, name: string) => {
    const wanted = name.toLowerCase();
    const stored = tables.category.all(businessId).find(({ fields }) => fields.name.toLowerCase() === wanted);
    if (stored) return { uuid: stored.uuid, isNew: false };
    const category = { id: cloud.nextId('Category'), uuid: cloud.nextUuid(), businessId, fields: { name, color: 'green' } };
    return { uuid: tables.category.add(category, author).uuid, isNew: true };
  };

  const add = ({ business: { businessId }, author, user, at }: Call, item: ImportedItem, categoryUuid: string) => {
    const product = { id: cloud.nextId('product'), uuid: cloud.nextUuid(), businessId, fields: productOf(item, categoryUuid) };
    const { id } = tables.product.add(product, author);
    if (!item.openingStock) return;
    const move = {
      productId: id,
      type: Way.In,
      quantity: item.openingStock,
      reason: 'Opening stock',
      userId: user.userId,
      movedAt: at,
    };
    tables.stockMove.add({ id: cloud.nextId('stockMove'), uuid: cloud.nextUuid(), businessId, fields: move }, author);
  };

  return [
    {
      method: 'POST',
      pattern: '/v3/Menu/ImportRead',
      needs: CREATE,
      run({ business, file }) {
        if (!file || file.bytes.length === 0) return refuse('The file is empty.', { reason: 'unreadable' });
        if (/\.(?:csv|xlsx)$/i.test(file.name)) return readTable(file, createItemCheck(cloud, business));
        if (!/^(?:image\/|application\/pdf)/.test(file.type)) return refuse('This is no menu.', { reason: 'wrongType' });
        return success({ data: beginReading(readings, cloud.nextUuid(), readings.given.get('menu') ?? PHOTOGRAPHED) });
      },
    },
    {
      method: 'GET',
      pattern: '/v3/Menu/ImportRead/:id',
      needs: CREATE,
      run({ params }) {
        const job = lookAtReading(readings, params.id ?? '');
        return job ? success({ data: job }) : refuse('This job is gone.', { reason: 'lost' });
      },
    },
    {
      method: 'POST',
      pattern: '/v3/Menu/ImportSave',
      needs: CREATE,
      run(call) {
        const rows = recordsOf(call.body.rows);
        if (rows.length === 0 || rows.length > MAX_ROWS) return refuse(`Send 1 to ${MAX_ROWS} items at a time.`);
        const check = createItemCheck(cloud, call.business);
        const items = rows.map(check);
        const good = items.filter(({ faults }) => faults.length === 0);
        let categoriesAdded = 0;
        for (const item of good) {
          const category = categoryOf(call, item.category);
          if (category.isNew) categoriesAdded += 1;
          add(call, item, category.uuid);
        }
        const errors = items.flatMap(({ name, faults }) => (faults[0] ? [`"${name}": ${faults[0]}`] : []));
        const codeRefused = items.flatMap(({ name, faults }) => {
          const reason = { 'Barcode is required': 'barcodeRequired', 'SKU code is required': 'skuRequired' }[faults[0] ?? ''];
          return reason ? [{ name, reason }] : [];
        });
        return success({ data: { added: good.length, categoriesAdded, skipped: errors.length, errors, codeRefused } });
      },
    },
  ];
}

const productOf = (item: ImportedItem, categoryUuid: string): Product => ({
  title: item.name,
  localName: '',
  description: item.description,
  soldBy: 0,
  categoryUuid,
  discountUuid: null,
  taxUuids: item.taxUuids,
  modifierUuids: [],
  trackStock: item.openingStock !== null,
  barCode: item.barcode || null,
  skuCode: item.sku || null,
  purchasePrice: 0,
  sellingPrice: item.price,
  stockInHand: item.openingStock ?? 0,
  lowStockReminder: 0,
  preventSaleWhenOutOfStock: false,
  photoDisplayType: 0,
  color: 'green',
  photoShape: 1,
  photo: null,
  unitId: 1,
});
