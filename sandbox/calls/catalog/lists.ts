// The lists that screens show, and that a till reads again after each change made online. Their rows are the same as in the pull.

import * as catalog from '../../rows/catalogRows.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { FixedLists } from '../../state/records.ts';
import type { Endpoint } from '../endpoint.ts';
import { notFound, success } from '../replies.ts';
import { productsPerCategory } from './pull.ts';

export function listCalls(cloud: Cloud): Endpoint[] {
  const fixed = (pattern: string, list: keyof FixedLists): Endpoint => ({
    method: 'GET',
    pattern,
    run: ({ business }) => success({ data: business.lists[list] }),
  });
  return [
    fixed('/v3/list/DiningOption', 'diningOption'),
    fixed('/v3/list/Expense/Category', 'expensesCategory'),
    fixed('/v3/list/Expense/PaymentType', 'expensesPaymentType'),
    fixed('/v1/list/Unit', 'unit'),
    fixed('/v1/list/CustomerLedger/PaymentType', 'customerLedgerPaymentType'),
    {
      method: 'GET',
      pattern: '/v3/Category/list',
      run({ business: { businessId } }) {
        const productCount = productsPerCategory(cloud, businessId);
        const rows = cloud.tables.category.all(businessId);
        return success({ data: rows.map((item) => catalog.categoryRow(item, productCount(item.uuid))) });
      },
    },
    {
      method: 'GET',
      pattern: '/v3/Tax/list',
      run: ({ business }) => success({ data: cloud.tables.tax.all(business.businessId).map(catalog.taxRow) }),
    },
    {
      method: 'GET',
      pattern: '/v3/Discount/list',
      run: ({ business }) => success({ data: cloud.tables.discount.all(business.businessId).map(catalog.discountRow) }),
    },
    {
      method: 'GET',
      pattern: '/v3/Modifier/list',
      run: ({ business }) => success({ data: cloud.tables.modifier.all(business.businessId).map(catalog.modifierRow) }),
    },
    {
      method: 'GET',
      pattern: '/v3/Modifier/Get/:id',
      run({ business, params }) {
        const modifier = cloud.tables.modifier.byId(business.businessId, Number(params.id));
        return modifier ? success({ data: catalog.modifierRow(modifier) }) : notFound();
      },
    },
    {
      method: 'GET',
      pattern: '/v3/OtherCharges/list',
      run: ({ business }) => success({ data: cloud.tables.extraCharge.all(business.businessId).map(catalog.extraChargeRow) }),
    },
    {
      method: 'GET',
      pattern: '/v3/PaymentType/list',
      run: ({ business }) => success({ data: cloud.tables.paymentType.all(business.businessId).map(catalog.paymentTypeRow) }),
    },
    {
      method: 'GET',
      pattern: '/v3/Product/list',
      run: ({ business, origin }) =>
        success({ data: cloud.tables.product.all(business.businessId).map((item) => catalog.productRow(item, origin)) }),
    },
  ];
}
