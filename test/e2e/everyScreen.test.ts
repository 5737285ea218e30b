// Every screen of the program opens by its address, and the menus offer each of five people exactly what his role allows.

import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { ScreenId } from '../../src/ui/base/screenId.ts';
import { hireStaff, type StaffRole } from '../support/fiveRoles.ts';
import { signInAt } from '../support/tillPage.ts';
import { openTill } from './till.ts';

const PATIENCE = { timeout: 30_000 }; // for a busy computer

const SIGN_IN = 'Simplify your billing';
const ACCOUNT = 'My account';
const SELLING = 'Direct Sale';

/** How each screen's heading begins when the screen is opened by its address alone. */
const HEADINGS: Readonly<Record<Exclude<ScreenId, 'wiki'>, string>> = {
  login: SIGN_IN,
  dashboard: 'Dashboard',
  selection: SIGN_IN,
  shift: 'Cash Register',
  billing: SELLING,
  customerSelect: 'Choose Customer',
  counterBilling: SELLING,
  heldOrders: 'Held Orders',
  payment: SELLING, // an empty bill has no payment
  customerList: 'Customers',
  paymentSuccess: SELLING,
  customerDetail: 'Customer Detail',
  customerLedger: 'Customer Ledger',
  whatsappOffers: 'WhatsApp offers',
  onlineOrders: 'Online orders',
  creditDue: 'Credit due',
  products: 'Products',
  productForm: 'Add Product',
  productDetail: 'Product Detail',
  labelPrint: 'Label Print',
  itemLookup: 'Item lookup',
  salesPages: 'Sales pages',
  categories: 'Categories',
  menuImport: 'Import Menu',
  modifiers: 'Modifiers',
  modifierForm: 'Add Modifier',
  receiptTemplate: 'Printers',
  orderHistory: 'Orders',
  orderDetail: 'Order Detail',
  refund: 'Process Refund',
  reports: 'Reports',
  reportDayWiseSales: 'Day-wise Sales',
  reportHourlySales: 'Hourly Sales',
  reportSalesByItem: 'Sales by Item',
  reportSalesByCategory: 'Sales by Category',
  reportSalesByPaymentType: 'Sales by Payment Type',
  reportSalesByEmployee: 'Sales by Employee',
  reportStaffDetailed: 'Detailed staff report',
  reorderList: 'Smart reorder list',
  reportFastSelling: 'Fast Selling Products',
  reportZeroSales: 'Zero Sales Products',
  reportStockHistory: 'Stock In/Out History',
  reportStockAlert: 'Stock Alert',
  reportOutOfStock: 'Out of Stock',
  reportProfitLoss: 'Profit & Loss',
  reportTaxSummary: 'Tax Summary',
  reportDiscountSummary: 'Discount Summary',
  reportOutstandingCredit: 'Outstanding Credit',
  reportCreditCollection: 'Credit Collection',
  reportSettlementHistory: 'Settlement History',
  reportCustomerLedgerHistory: 'Customer Ledger History',
  reportTopCustomers: 'Top Customers',
  reportVisitFrequency: 'Customer Visit Frequency',
  reportCollectionsDue: 'Collections Due',
  reportLoyalty: 'Loyalty report',
  reportOrderCount: SIGN_IN, // no menu leads there
  settings: 'Settings',
  settingsProfile: ACCOUNT,
  settingsBusiness: 'Business profile',
  settingsBusinesses: ACCOUNT,
  settingsGeneral: 'General',
  settingsReceipt: 'Receipt',
  settingsLoyalty: 'Loyalty',
  settingsPosDisplay: 'Billing layout',
  settingsOnlineStore: 'Online store',
  settingsTvMenu: 'TV menu',
  settingsShare: 'Share your store',
  settingsOtherDevices: 'Zelmar on your devices',
  taxList: 'Taxes',
  discountList: 'Discounts',
  paymentTypeList: 'Payment types',
  diningOptionList: 'Dining options',
  tableList: 'Tables',
  otherChargesList: 'Extra charges',
  auditList: 'Audit Log',
  changePassword: ACCOUNT,
  employeeList: 'Employees',
  roleList: 'Roles',
  shiftList: 'Shifts',
  help: 'Help',
  subscriptionPaymentResult: 'Verifying Payment',
  whatsappRecharge: 'WhatsApp',
  download: 'Bill from anywhere',
  releaseNotes: "What's new",
  downloadLatest: 'Windows app',
};

const REFUSED = 'Access Denied';

const words = (text: string) => text.split(' ').filter((word) => word !== '');
const FREE = words(
  'login selection dashboard itemLookup settings settingsProfile settingsBusinesses settingsLoyalty settingsPosDisplay ' +
    'changePassword help subscriptionPaymentResult download releaseNotes downloadLatest',
);
const GUARDED = Object.keys(HEADINGS).filter((screen) => !FREE.includes(screen));
const NOT_FOR_MANAGER = words(
  'modifiers modifierForm diningOptionList tableList otherChargesList roleList auditList whatsappRecharge settingsOtherDevices',
);
const BY_TILL = "Sync problems, Check for updates, What's new, About Zelmar POS";

interface Finds {
  /** Those of the guarded screens that open. */
  readonly opens: string;
  readonly menu: string;
  readonly settings: string;
}

const FINDS: Readonly<Record<StaffRole, Finds>> = {
  nobody: {
    opens: '',
    menu: 'Dashboard, Item lookup, Settings',
    settings: `Billing layout, Loyalty, My account, Language, Help, Share the app, ${BY_TILL}`,
  },
  stockKeeper: {
    opens:
      'products productDetail productForm labelPrint salesPages categories menuImport reports reportStockHistory reportOutOfStock',
    menu: 'Dashboard, Item lookup, Products, Import Menu, Label Print, Sales pages, Categories, Reports, Settings',
    settings: `Billing layout, Loyalty, My account, Language, Help, Share the app, ${BY_TILL}`,
  },
  cashier: {
    opens:
      'shift shiftList billing counterBilling payment paymentSuccess customerSelect heldOrders receiptTemplate customerList ' +
      'customerDetail customerLedger whatsappOffers orderHistory orderDetail creditDue products productDetail labelPrint salesPages',
    menu:
      'Dashboard, Open POS Billing, Item lookup, Products, Label Print, Sales pages, Customers, WhatsApp offers, Order History, ' +
      'Credit due, Cash Register, Shift History, Settings',
    settings: `Billing layout, Printers, Loyalty, My account, Language, Help, Share the app, ${BY_TILL}`,
  },
  manager: {
    opens: GUARDED.filter((screen) => !NOT_FOR_MANAGER.includes(screen)).join(' '),
    menu:
      'Dashboard, Open POS Billing, Item lookup, Products, Import Menu, Label Print, Sales pages, Categories, Discounts, Customers, ' +
      'WhatsApp offers, Online orders, Order History, Credit due, Cash Register, Shift History, Reports, Settings',
    settings:
      'Business profile, General, Receipt, Billing layout, Printers, Payment types, Taxes, Loyalty, Employees, My account, Language, ' +
      `Online store, Help, Share the app, ${BY_TILL}`,
  },
};

const STEP_MS = 52; // a browser ignores more than 200 changes of the address in 10 s

/** Runs inside the page: asking from outside takes longer than most screens need to open. */
const IN_PAGE = `
  const frame = () => new Promise(requestAnimationFrame);
  const heading = () => document.querySelector('h1')?.textContent ?? '';
  const says = async (begin) => {
    const end = performance.now() + ${PATIENCE.timeout};
    while (!(begin ? heading().startsWith(begin) : heading()) && performance.now() < end) await frame();
    return heading();
  };
  let next = 0;
  const open = async (screen) => {
    if (location.hash === '#' + screen) return;
    while (performance.now() < next) await frame();
    next = performance.now() + ${STEP_MS};
    const changed = new Promise((done) => addEventListener('hashchange', done, { once: true }));
    location.hash = screen;
    await changed; // the till has heard of it before, and drawn what it has to say
  };`;
const inPage = <Told>(page: Page, steps: string) => page.evaluate<Told>(`(async () => { ${IN_PAGE} ${steps} })()`);

/** The screens with a wrong heading, each with the heading that it had. */
const notOpened = (page: Page) =>
  inPage<Record<string, string>>(
    page,
    `const wrong = {};
    for (const [screen, begin] of Object.entries(${JSON.stringify(HEADINGS)})) {
      await open(screen);
      const said = await says(begin);
      if (!said.startsWith(begin)) wrong[screen] = said;
    }
    return wrong;`,
  );

/** The guarded screens that opened. Doesn't wait for their contents: a refusal shows at once. */
const openedOf = (page: Page) =>
  inPage<string[]>(
    page,
    `const opened = [];
    for (const screen of ${JSON.stringify(GUARDED)}) {
      await open(screen);
      if (heading() !== '${REFUSED}') opened.push(screen);
    }
    return opened;`,
  );

const offeredTo = (page: Page) =>
  inPage<Omit<Finds, 'opens'>>(
    page,
    `const texts = (keys) => [...document.querySelectorAll(keys)].map(({ innerText }) => innerText.split('\\n')[0]).join(', ');
    await open('settings');
    await says('Settings');
    return { menu: texts('.menu nav button'), settings: texts('main nav button') };`,
  );

test('every screen opens, and each person is offered and shown just what his role allows', { timeout: 240_000 }, async () => {
  const till = await openTill({ seed: 0 });
  const page = till.page();
  const staff = await hireStaff(till.cloud);
  await signInAt(page);
  await page.evaluate(`location.hash = '#billing'`);
  await page.getByRole('textbox', { name: 'Opening Cash Balance' }).fill('500', PATIENCE);
  await page.keyboard.press('Enter');
  await page.waitForURL(/#billing$/, PATIENCE);
  expect(await notOpened(page)).toEqual({});
  await expect.poll(till.log, PATIENCE).toMatch(/"type":"Shift","op":"Create",.*"Delivered"/); // otherwise it would block her sign-out
  await expect.poll(() => page.evaluate('zelmarDesktop.unsentCount()'), PATIENCE).toBe(0);

  for (const [role, { email, password }] of Object.entries(staff)) {
    await page.evaluate(`location.hash = '#dashboard'`);
    await page.getByRole('button', { name: 'Logout' }).click(PATIENCE);
    await signInAt(page, email, password);
    const { opens, ...offered } = FINDS[role as StaffRole];
    expect((await openedOf(page)).toSorted(), role).toEqual(words(opens).toSorted());
    expect(await offeredTo(page), role).toEqual(offered);
  }
});
