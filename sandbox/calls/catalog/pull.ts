// The master data of a business, complete or only what has changed since the last pull. A full pull contains every collection:
// for a missing one the till would keep its old rows, while an empty one clears them.

import { type JsonRecord, utcMsOf } from '../../../src/rules/values.ts';
import { dayFormatter } from '../../businessDay.ts';
import { cashRow } from '../../rows/cashRow.ts';
import * as catalog from '../../rows/catalogRows.ts';
import { customerRow, ledgerRow } from '../../rows/customerRows.ts';
import { employeeRow, staffOf } from '../../rows/employeeRow.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Delta, Item } from '../../state/table.ts';
import { figuresOfCustomers } from '../../trade/customers.ts';
import { businessDetail, settingRows } from '../account/profile.ts';
import { businessList } from '../account/signIn.ts';
import type { Call, Endpoint } from '../endpoint.ts';
import { fieldRefusal, success } from '../replies.ts';

export function productsPerCategory(cloud: Cloud, businessId: number): (categoryUuid: string) => number {
  const counts = new Map<string | null, number>();
  for (const { fields } of cloud.tables.product.all(businessId)) {
    counts.set(fields.categoryUuid, (counts.get(fields.categoryUuid) ?? 0) + 1);
  }
  return (categoryUuid) => counts.get(categoryUuid) ?? 0;
}

/** The collections that are also part of a pull of changes; `pick` chooses the rows of each. */
function tracked(cloud: Cloud, { business, origin }: Call, pick: Picker): JsonRecord {
  const { tables } = cloud;
  const { businessId } = business;
  const productCount = productsPerCategory(cloud, businessId);
  const figures = figuresOfCustomers(cloud, businessId);
  return {
    category: pick(tables.category, (item) => catalog.categoryRow(item, productCount(item.uuid))),
    taxes: pick(tables.tax, catalog.taxRow),
    discount: pick(tables.discount, catalog.discountRow),
    modifier: pick(tables.modifier, catalog.modifierRow),
    otherChargesOnBill: pick(tables.extraCharge, catalog.extraChargeRow),
    paymentType: pick(tables.paymentType, catalog.paymentTypeRow),
    product: pick(tables.product, (item) => catalog.productRow(item, origin)),
    customer: pick(tables.customer, (item) => customerRow(item, figures(item.id))),
    customerLedger: pick(tables.ledger, (item) => ledgerRow(cloud, item)),
  };
}

interface Source<F> {
  all(businessId: number): Item<F>[];
  changesSince(businessId: number, since: number, exceptDevice: string): Delta<F>;
}
type Picker = <F>(table: Source<F>, row: (item: Item<F>) => JsonRecord) => unknown;

function fullPull(cloud: Cloud, call: Call): JsonRecord {
  const { business, user, origin } = call;
  const { businessId, lists } = business;
  const employees = staffOf(cloud, business);
  const toDay = dayFormatter(business.timeZone);
  return {
    ...tracked(cloud, call, (table, row) => table.all(businessId).map(row)),
    expenses: cloud.tables.cash.all(businessId).map((item) => cashRow(item, toDay)),
    setting: settingRows(business, origin),
    ...lists,
    employee: employees.map((employee) => employeeRow(cloud, employee)),
    employeeNamesOnly: employees.map(({ userId, userName }) => ({ employeeId: userId, displayName: userName })),
    business: businessDetail(business),
    businessDetail: businessDetail(business),
    businessList: businessList(cloud, user, businessId),
    user: { userId: user.userId, userName: user.userName },
  };
}

export function pullCalls(cloud: Cloud): Endpoint[] {
  return [
    {
      method: 'GET',
      pattern: '/v3/Synchronization/MasterDataToMobile',
      run: (call) => success({ data: fullPull(cloud, call) }),
    },
    {
      method: 'GET',
      pattern: '/v3/Synchronization/MasterDataToMobile/Changes',
      run(call) {
        const since = call.query.get('since') ?? '';
        const sinceMs = utcMsOf(since);
        if (sinceMs === 0 && !since.startsWith('1970')) return fieldRefusal('since', 'Please enter a valid time');
        const { business, author } = call;
        return success({
          data: tracked(cloud, call, (table, row) => {
            const delta = table.changesSince(business.businessId, sinceMs, author.device);
            return { upsert: delta.upsert.map(row), delete: delta.delete };
          }),
        });
      },
    },
  ];
}
