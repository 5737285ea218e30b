// Makes the shop as big as a measurement wants it, without a request for each record.

import type { JsonRecord } from '../../src/rules/values.ts';
import { numberOf } from '../../src/rules/values.ts';
import type { Cloud } from '../state/cloud.ts';
import { idOf } from '../values.ts';

const AUTHOR_DEVICE = 'another-device';

/** Adds copies of the shop's {products} and {customers}, each with its own name and numbers. */
export function fillShop(cloud: Cloud, wish: JsonRecord): JsonRecord | string {
  const businessId = idOf(wish.businessId) || ([...cloud.businesses.keys()][0] ?? 0);
  const author = { device: AUTHOR_DEVICE, at: cloud.clock.now() };
  const { product, customer } = cloud.tables;
  const products = product.all(businessId);
  const customers = customer.all(businessId);
  if (products.length === 0 || customers.length === 0) return 'this business has nothing to copy';

  for (let index = 0; index < numberOf(wish.products); index += 1) {
    const id = cloud.nextId('product');
    const like = products[index % products.length]!.fields;
    const fields = { ...like, title: `${like.title} ${id}`, barCode: String(id), skuCode: null, photo: null };
    product.add({ id, uuid: cloud.nextUuid(), businessId, fields }, author);
  }
  for (let index = 0; index < numberOf(wish.customers); index += 1) {
    const id = cloud.nextId('customer');
    const like = customers[index % customers.length]!.fields;
    const fields = { ...like, displayName: `${like.displayName} ${id}`, mobileNumber: String(id) };
    customer.add({ id, uuid: cloud.nextUuid(), businessId, fields }, author);
  }
  return { products: product.all(businessId).length, customers: customer.all(businessId).length };
}
