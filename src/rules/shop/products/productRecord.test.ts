import { expect, test } from 'vitest';
import { readProduct } from './productRecord.ts';

const TEA = {
  uuid: 'tea',
  serverId: 7,
  title: 'Tea',
  sellingPrice: 40,
  soldBy: 1,
  categoryUUId: 'drinks',
  stockInHand: 3,
  trackStock: true,
};
const LINKS = { uuid: 't5' };

test.each([
  ['a pull', { ...TEA, title: 'Tea ', unitId: 2, taxes: [LINKS], modifiers: [{ uuid: 'm' }], discountUUId: 'd', photo: 'a.png' }],
  [
    'its own page',
    {
      ...{ uuid: 'tea', id: '7', name: 'Tea', sellingPrice: '40', soldByWeight: 1, categoryId: 'drinks', stockInHand: '3' },
      ...{ trackStock: 1, unit: { id: 2 }, listTaxes: [LINKS], listModifiers: [{ uuid: 'm' }], discountId: 'd' },
    },
  ],
])('a product is read the same from %s', (_, record) => {
  const product = readProduct(record);
  expect(product).toMatchObject({ ...TEA, unitId: 2, discountUUId: 'd', photo: '', isActive: true, record });
  expect([product.taxes, product.modifiers]).toMatchObject([[{ uuid: 't5', percentage: null }], [{ uuid: 'm' }]]);
});
