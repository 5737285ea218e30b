// The people who work in the demo shop. Their passwords exist only here.

import { ALL_CODES } from '../reference/accessCodes.ts';
import { OWNER_ROLE_ID, type Role, type User } from '../state/records.ts';
import { hashPassword } from '../state/secrets.ts';
import { MADE_AT } from './shelf.ts';

export const ORG_KEY = 'banyan';
export const GROCERY_ID = 101;
export const KIOSK_ID = 102;

const SENIOR_ROLE_ID = 2;
const JUNIOR_ROLE_ID = 3;

const codes = (names: string) =>
  names
    .split(' ')
    .map((name) => `ACCESS_${name}`)
    .join(',');

const SENIOR_CODES = codes(
  'POS BILL_DISCOUNT BILL_PRICE_EDIT BILL_ITEM_REMOVE BILL_PROCESS_REFUND BILL_REPRINT BILL_VIEW BILL_VIEW_ALL SHIFT_VIEW ' +
    'EXPENSES_CREATE CUSTOMER_VIEW CUSTOMER_CREATE CUSTOMER_EDIT CUSTOMER_LEDGER_VIEW CUSTOMER_LEDGER_CREATE LOYALTY_REDEEM ' +
    'PRODUCT_VIEW CATEGORY_VIEW ITEM_LOOKUP DASHBOARD_BACK_OFFICE REPORT_VIEW ONLINE_ORDER_VIEW ONLINE_ORDER_MANAGE',
);
const JUNIOR_CODES = codes('POS BILL_VIEW BILL_REPRINT CUSTOMER_VIEW CUSTOMER_CREATE PRODUCT_VIEW CATEGORY_VIEW');

export const DEMO_ROLES: readonly Role[] = [
  {
    roleId: OWNER_ROLE_ID,
    orgKey: ORG_KEY,
    roleName: 'Owner',
    roleDesc: 'May do everything',
    functionCode: ALL_CODES.join(','),
    isSystem: true,
  },
  {
    roleId: SENIOR_ROLE_ID,
    orgKey: ORG_KEY,
    roleName: 'Senior cashier',
    roleDesc: 'Runs the counter, refunds and credit included',
    functionCode: SENIOR_CODES,
    isSystem: false,
  },
  {
    roleId: JUNIOR_ROLE_ID,
    orgKey: ORG_KEY,
    roleName: 'Junior cashier',
    roleDesc: 'Makes bills',
    functionCode: JUNIOR_CODES,
    isSystem: false,
  },
];

interface Person extends Pick<User, 'userId' | 'userName' | 'email' | 'mobileNumber' | 'roleId' | 'blocked' | 'businessIds'> {
  readonly password: string;
  readonly about: string;
}

export const PEOPLE: readonly Person[] = [
  {
    userId: 1,
    userName: 'Asha',
    email: 'asha@banyan.example',
    mobileNumber: '9000000001',
    password: 'Asha-2468',
    roleId: OWNER_ROLE_ID,
    blocked: false,
    businessIds: [GROCERY_ID, KIOSK_ID],
    about: 'owner, both businesses',
  },
  {
    userId: 2,
    userName: 'Ravi',
    email: 'ravi@banyan.example',
    mobileNumber: '9000000002',
    password: 'Ravi-2468',
    roleId: SENIOR_ROLE_ID,
    blocked: false,
    businessIds: [GROCERY_ID],
    about: 'senior cashier',
  },
  {
    userId: 3,
    userName: 'Meena',
    email: 'meena@banyan.example',
    mobileNumber: '9000000003',
    password: 'Meena-2468',
    roleId: JUNIOR_ROLE_ID,
    blocked: false,
    businessIds: [GROCERY_ID],
    about: 'junior cashier: no discount, no refund, own bills only',
  },
  {
    userId: 4,
    userName: 'Joseph',
    email: 'joseph@banyan.example',
    mobileNumber: '9000000004',
    password: 'Joseph-2468',
    roleId: JUNIOR_ROLE_ID,
    blocked: true,
    businessIds: [GROCERY_ID],
    about: 'blocked',
  },
];

export function demoUsers(): User[] {
  return PEOPLE.map(({ password, about: _about, ...person }) => ({
    ...person,
    businessIds: [...person.businessIds],
    removed: false,
    orgKey: ORG_KEY,
    phoneCode: '91',
    passwordHash: hashPassword(password),
    createdAt: MADE_AT,
    modifiedAt: MADE_AT,
  }));
}
