// The products screen of a shop with 20,000 products and no internet: each letter typed into the search requests a page, which
// may take 50 ms at the 95th percentile.

import { randomUUID } from 'node:crypto';
import type { Bench } from '../../scripts/runBenches.ts';
import { Entity } from '../../src/contracts/entities.ts';
import { createProductListPaged } from '../../src/core/shop/products/productListPaged.ts';
import { counterOf } from '../support/counterOf.ts';
import { BUSINESS, openTestShop, type TestShop } from '../support/openTestShop.ts';

const WITHIN_MS = 50;
const PRODUCTS = 20_000;
const GOODS = ['Apple', 'Bread', 'Milk', 'Cheese', 'Rice', 'Sugar', 'Tea', 'Coffee', 'Salt', 'Flour', 'Butter', 'Honey', 'Dates'];
const FIRST_BARCODE = 6_290_000_000_000;

export default async function products(bench: Bench): Promise<void> {
  const shop = await openTestShop();
  stockUp(shop);
  const { driver } = shop.database;
  const { deps } = shop;
  const { ask } = counterOf(shop, { productListPaged: createProductListPaged(deps) });
  for (const [figure, title] of [
    ['A page of 50 products, searched by a word', 'coffee'],
    ['One product, searched by its barcode', String(FIRST_BARCODE + PRODUCTS / 2)],
    ['Nothing found', 'coffee!'],
    ['A page of 50 products without a search', ''],
  ] as const) {
    await bench.compare({
      figure,
      run: () => ask('POST', '/v3/Product/listM', { page: 1, pageSize: 50, title }),
      limit: 'every product record read once',
      runLimit: () => driver.get(`SELECT count(*) FROM entity_product WHERE json LIKE '%${title || ' '}%'`),
      withinMs: WITHIN_MS,
    });
  }
  shop.close();
}

function stockUp(shop: TestShop): void {
  const categories = Array.from({ length: 30 }, () => randomUUID());
  shop.database.driver.transaction(() => {
    for (let number = 1; number <= PRODUCTS; number += 1) {
      const uuid = randomUUID();
      const json = {
        uuid,
        serverId: number,
        modifiedDate: '2026-01-05 09:00:00',
        title: `${GOODS[number % GOODS.length]} ${GOODS[(number * 7) % 11]} ${number} 500 g`,
        localName: 'أرز بسمتي',
        soldBy: 1,
        categoryUUId: categories[number % categories.length],
        discountUUId: null,
        taxes: [{ uuid: randomUUID(), productUUID: uuid }],
        modifiers: [],
        trackStock: true,
        barCode: String(FIRST_BARCODE + number),
        skuCode: `SKU-${number}`,
        purchasePrice: 5,
        sellingPrice: 10,
        stockInHand: 50,
        lowStockReminder: 5,
        preventSaleWhenOutOfStock: false,
        photoDisplayType: 1,
        color: '#aabbcc',
        photoShape: 1,
        photo: `https://images.shop.example/products/${uuid}.png`,
        unitId: 3,
        createdDate: '2025-01-05 09:00:00',
      };
      shop.repositories.entities.upsertFromServer(Entity.Product, { uuid, serverId: number, businessId: BUSINESS, json });
    }
  });
  shop.database.driver.exec('PRAGMA wal_checkpoint(TRUNCATE)');
}
