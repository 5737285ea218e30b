// Every permission code that a role can hold, grouped as the role screen shows them.

export interface AccessGroup {
  readonly name: string;
  readonly listActions: readonly { readonly functionCode: string; readonly title: string }[];
}

const group = (name: string, actions: Readonly<Record<string, string>>): AccessGroup => ({
  name,
  listActions: Object.entries(actions).map(([code, title]) => ({ functionCode: `ACCESS_${code}`, title })),
});

export const ACCESS_GROUPS: readonly AccessGroup[] = [
  group('Billing', {
    POS: 'Make bills',
    BILL_DISCOUNT: 'Give discounts',
    BILL_PRICE_EDIT: 'Change prices on a bill',
    BILL_ITEM_REMOVE: 'Remove items from a bill',
    BILL_PROCESS_REFUND: 'Refund bills',
    BILL_REPRINT: 'Print receipts again',
    BILL_VIEW: 'See own bills',
    BILL_VIEW_ALL: 'See bills of all staff',
    LOYALTY_REDEEM: 'Take loyalty points as payment',
    ITEM_LOOKUP: 'Look up items',
  }),
  group('Cash and shifts', { SHIFT_VIEW: 'See shifts', EXPENSES_CREATE: 'Put cash in and take cash out' }),
  group('Customers', {
    CUSTOMER_VIEW: 'See customers',
    CUSTOMER_CREATE: 'Add customers',
    CUSTOMER_EDIT: 'Change customers',
    CUSTOMER_DELETE: 'Delete customers',
    CUSTOMER_LEDGER_VIEW: 'See credit accounts',
    CUSTOMER_LEDGER_CREATE: 'Take payments on credit',
    CUSTOMER_LEDGER_EDIT: 'Change payment notes',
    CUSTOMER_LEDGER_DELETE: 'Delete payments',
  }),
  group('Items', {
    PRODUCT_VIEW: 'See items',
    PRODUCT_CREATE: 'Add items',
    PRODUCT_EDIT: 'Change items',
    PRODUCT_DELETE: 'Delete items',
    PRODUCT_COST_VIEW: 'See cost prices',
    CATEGORY_VIEW: 'See categories',
    CATEGORY_CREATE: 'Add categories',
    CATEGORY_EDIT: 'Change categories',
    CATEGORY_DELETE: 'Delete categories',
    MODIFIER_VIEW: 'See modifiers',
    MODIFIER_CREATE: 'Add modifiers',
    MODIFIER_EDIT: 'Change modifiers',
    MODIFIER_DELETE: 'Delete modifiers',
  }),
  group('Bill options', {
    TAX_VIEW: 'See taxes',
    TAX_CREATE: 'Add taxes',
    TAX_EDIT: 'Change taxes',
    TAX_DELETE: 'Delete taxes',
    DISCOUNT_VIEW: 'See discounts',
    DISCOUNT_CREATE: 'Add discounts',
    DISCOUNT_EDIT: 'Change discounts',
    DISCOUNT_DELETE: 'Delete discounts',
    OTHERCHARESONBILL_VIEW: 'See extra charges',
    OTHERCHARESONBILL_CREATE: 'Add extra charges',
    OTHERCHARESONBILL_EDIT: 'Change extra charges',
    OTHERCHARESONBILL_DELETE: 'Delete extra charges',
    PAYMENTTYPE_VIEW: 'See payment types',
    PAYMENTTYPE_CREATE: 'Add payment types',
    PAYMENTTYPE_EDIT: 'Change payment types',
    PAYMENTTYPE_DELETE: 'Delete payment types',
    DININGOPTION_VIEW: 'See dining options',
  }),
  group('Online orders', { ONLINE_ORDER_VIEW: 'See online orders', ONLINE_ORDER_MANAGE: 'Accept and reject online orders' }),
  group('Reports', { DASHBOARD_BACK_OFFICE: 'See the dashboard', REPORT_VIEW: 'See all reports' }),
  group('Business', {
    BACK_OFFICE: 'Use the back office',
    BUSINESS_EDIT: 'Change the business',
    SETTING_EDIT: 'Change settings',
    POSDEVICE_VIEW: 'Set up printers',
    EMPLOYEE_VIEW: 'See staff',
    EMPLOYEE_CREATE: 'Add staff',
    EMPLOYEE_EDIT: 'Change staff',
    EMPLOYEE_DELETE: 'Remove staff',
    ROLE_VIEW: 'See roles',
    ROLE_CREATE: 'Add roles',
    ROLE_EDIT: 'Change roles',
    ROLE_DELETE: 'Delete roles',
    AUDIT_VIEW: 'See the audit log',
  }),
];

export const ALL_CODES: readonly string[] = ACCESS_GROUPS.flatMap(({ listActions }) =>
  listActions.map(({ functionCode }) => functionCode),
);
