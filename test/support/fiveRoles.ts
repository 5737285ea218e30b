// Five people who may do different things in the demo shop, as most shops have them. The owner is the demo's own.

import type { Sandbox } from '../../sandbox/startSandbox.ts';

const codes = (names: string) => names.split(/\s+/).flatMap((name) => (name === '' ? [] : [`ACCESS_${name}`]));

/** The permissions of each role; the owner has all of them. */
export const ROLE_CODES = Object.freeze({
  manager: codes(
    'POS BILL_VIEW BILL_VIEW_ALL BILL_PROCESS_REFUND BILL_DISCOUNT SHIFT_VIEW EXPENSES_CREATE CUSTOMER_VIEW CUSTOMER_CREATE ' +
      'CUSTOMER_EDIT CUSTOMER_LEDGER_VIEW CUSTOMER_LEDGER_CREATE PRODUCT_VIEW PRODUCT_CREATE PRODUCT_EDIT CATEGORY_VIEW ' +
      'CATEGORY_CREATE DISCOUNT_VIEW TAX_VIEW PAYMENTTYPE_VIEW ONLINE_ORDER_VIEW ONLINE_ORDER_MANAGE DASHBOARD_BACK_OFFICE ' +
      'REPORT_VIEW SETTING_EDIT EMPLOYEE_VIEW',
  ),
  cashier: codes('POS BILL_VIEW CUSTOMER_VIEW CUSTOMER_CREATE PRODUCT_VIEW'),
  stockKeeper: codes(
    'PRODUCT_VIEW PRODUCT_CREATE PRODUCT_EDIT CATEGORY_VIEW ITEM_LOOKUP REPORT_STOCK_HISTORY REPORT_OUT_OF_STOCK',
  ),
  nobody: [],
});
export type StaffRole = keyof typeof ROLE_CODES;

export interface StaffMember {
  readonly email: string;
  readonly password: string;
}

/** Creates one employee of each role, as the owner does it in the back office. */
export async function hireStaff(cloud: Pick<Sandbox, 'steer'>): Promise<Readonly<Record<StaffRole, StaffMember>>> {
  const create = async (path: string, body: object): Promise<number> => {
    const { message, details } = Object(await cloud.steer('POST', '/change', { method: 'POST', path, body }));
    if (!details?.id) throw new Error(`${path}: ${message}`);
    return details.id;
  };
  const hire = async (role: StaffRole): Promise<StaffMember> => {
    const roleId = await create('/V1/Role/Create', { name: role, functionCode: ROLE_CODES[role].join(',') });
    const person = { email: `${role}@banyan.example`.toLowerCase(), password: `${role}-2468` };
    await create('/v3/Employee/Create', { ...person, displayName: role, roleId, businessIds: '101' });
    return person;
  };
  return {
    manager: await hire('manager'),
    cashier: await hire('cashier'),
    stockKeeper: await hire('stockKeeper'),
    nobody: await hire('nobody'),
  };
}
