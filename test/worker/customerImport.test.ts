// A shop imports its old list of customers, in whatever state: the import's desk, the page's calls, the data worker and the cloud.

import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Cell, workbookOf } from '../../sandbox/workbook.ts';
import { CUSTOMER_TEMPLATE_ROWS, customerTemplateCsv } from '../../src/ui/shop/customers/import/customerTemplate.ts';
import { createImportDesk } from '../../src/ui/shop/customers/import/importDesk.ts';
import { importRowCounts } from '../../src/ui/shop/customers/import/importRows.ts';
import { openPageShop } from '../support/pageShop.ts';
import { openWorkerTill, type WorkerTill } from './workerTill.ts';

let till: WorkerTill;
beforeAll(async () => {
  till = await openWorkerTill();
  await till.signIn();
});
afterAll(() => till.close());

const [TITLES = []] = CUSTOMER_TEMPLATE_ROWS;

async function bring(name: string, content: string | Uint8Array<ArrayBuffer>) {
  const { shop } = openPageShop({ answer: till.request });
  const desk = createImportDesk(shop);
  await desk.choose(new File([content], name));
  const { rows } = desk.view().preview;
  const told = rows.map(({ rowNo, errorCode, status }) => `${rowNo} ${errorCode || status}`);
  return { desk, told, rows, problem: desk.view().problem, shop };
}

const excel = (...rows: readonly (readonly Cell[])[]) => new Uint8Array(workbookOf([TITLES, ...rows]));
const csv = (...rows: readonly string[]) => [TITLES.join(','), ...rows, ''].join('\r\n');
const utf16 = (text: string) => new Uint8Array(Buffer.from(`\ufeff${text}`, 'utf16le'));

test.each<[string, string, string | Uint8Array<ArrayBuffer>, object]>([
  [
    'the template as it is',
    'customer-template.csv',
    customerTemplateCsv(),
    { phoneCode: '91', mobileNumber: '9876543210', openingCredit: 250 },
  ],
  [
    'Excel with letters of all scripts',
    'CUSTOMERS.XLSX',
    excel(['முத்து & மகன்', '+91 98400 11223', '', 0, 'الدفع يوم السبت']),
    { name: 'முத்து & மகன்', notes: 'الدفع يوم السبت' },
  ],
  [
    'a phone and an amount that Excel keeps as numbers',
    'old.xlsx',
    excel(['Ravi', 919840011224, '', 0.1 + 0.2, '']),
    { phoneCode: '91', mobileNumber: '9840011224', openingCredit: 0.3 },
  ],
  [
    'text with semicolons, as a French computer saves it',
    'clients.csv',
    new Uint8Array(Buffer.from('Name;Phone;Email\r\nRenée;+33 6 12 34 56 78;\r\n', 'latin1')),
    { name: 'Renée', phoneCode: '33' },
  ],
  [
    'Excel’s “Unicode text”, with a comma and a quote in a name',
    'unicode.csv',
    utf16('Name\tPhone\r\n"Anil ""Bunty"" Rao, Jr."\t0091 98400 11225\r\n'),
    { name: 'Anil "Bunty" Rao, Jr.', mobileNumber: '9840011225' },
  ],
  [
    'columns in another order, below an empty line',
    'own.csv',
    ',,\r\nMobile,Customer name,Balance\r\n+9198400 11226,Selvi,"1,250.00"\r\n',
    { rowNo: 3, name: 'Selvi', mobileNumber: '9840011226', openingCredit: 1250 },
  ],
  [
    'an Excel file under the name of a text',
    'saved-as.csv',
    excel(['Kavya', '+971 50 123 4567', '', '', '']),
    { name: 'Kavya', phoneCode: '971', mobileNumber: '501234567' },
  ],
])('the import of customers reads %s', async (_, name, content, row) => {
  const { rows, problem } = await bring(name, content);
  expect([problem, rows[0]]).toEqual([null, expect.objectContaining({ status: 'ok', ...row })]);
});

const OLD_EXCEL = new Uint8Array([0xd0, 0xcf, 0x11, 0xe0, 0xa1, 0xb1, 0x1a, 0xe1, ...Array(512).fill(0)]);

test.each<[string, string | Uint8Array<ArrayBuffer>, string]>([
  ['customers.xls', OLD_EXCEL, 'wrongFileType'],
  ['renamed.xlsx', OLD_EXCEL, 'unreadable'],
  ['half.xlsx', excel(['Ravi', '+919840011224']).slice(0, 900), 'unreadable'],
  ['nothing.csv', '', 'noFile'],
  ['titles.csv', csv(), 'noRows'],
  ['large.csv', ' '.repeat(2 * 1024 * 1024 + 1), 'tooLarge'],
  ['1001.csv', csv(...Array.from({ length: 1001 }, (__, at) => `C${at},+9198${String(at).padStart(8, '0')},,,`)), 'tooManyRows'],
])('the file %s is refused as a whole', async (name, content, reason) => {
  expect((await bring(name, content)).problem).toBe(`customerImport.refusal.${reason}`);
});

test('an import of 1,000 rows adds the valid ones, and gives a reason for each of the others', async () => {
  const long = (length: number) => 'x'.repeat(length);
  const cases: readonly (readonly [row: string, told: string])[] = [
    [',+919810000001,,,', 'nameRequired'],
    [`${long(65)},+919810000002,,,`, 'nameTooLong'],
    ['No phone,,,,', 'phoneRequired'],
    ['At home,9810000003,,,', 'phoneCountryCode'],
    ['Looks like Singapore,6591234567,,,', 'phoneCountryCode'],
    ['Too short,+91 98100,,,', 'phoneInvalid'],
    ['Rounded by Excel,9.1981E+11,,,', 'phoneInvalid'],
    ['First,+919810000004,first@shop.example,10.5,', 'ok'],
    ['Twice,+91-98100 00004,,,', 'phoneDuplicateInFile'],
    ['Known,+91 90000 10001,,,', 'phoneExists'],
    ['Mail,+919810000005,mail,,', 'emailInvalid'],
    [`Mail,+919810000006,${long(99)}@shop.example,,`, 'emailTooLong'],
    ['Mail,+919810000007,FIRST@shop.example,,', 'emailDuplicateInFile'],
    ['Credit,+919810000008,,-5,', 'openingCreditInvalid'],
    ['Credit,+919810000009,,1.005,', 'openingCreditInvalid'],
    ['Credit,+919810000010,,100000000,', 'openingCreditTooLarge'],
    [`Notes,+919810000011,,,${long(256)}`, 'notesTooLong'],
  ];
  const plain = Array.from({ length: 1000 - cases.length }, (_, at) => `C${at},+9197${String(at).padStart(8, '0')},,,`);
  const { desk, told, rows, shop } = await bring('1000.csv', csv(...cases.map(([row]) => row), ...plain));
  expect(told.slice(0, cases.length)).toEqual(cases.map(([, code], at) => `${at + 2} ${code}`));
  expect(rows[8]).toMatchObject({ dupOfRow: 9 });
  expect(importRowCounts(rows)).toEqual({ total: 1000, ok: plain.length + 1, exists: 1, error: cases.length - 2 });

  await desk.save();
  expect(desk.view()).toMatchObject({ step: 'done', saved: { added: plain.length + 1, withCredit: 1, errors: 0 } });
  const first = async () => (await shop.calls.customers.listCustomers()).find(({ email }) => email === 'first@shop.example');
  await till.until(first); // comes with the pull that the till starts after an import
  expect(await first()).toMatchObject({ displayName: 'First', mobileNumber: '9810000004', totalBalance: -10.5 });
});

test('a cashier who may not give credit can import customers, but no debts', async () => {
  await till.cloud.steer('POST', '/permissions', { roleId: 2, functionCode: 'ACCESS_POS,ACCESS_CUSTOMER_CREATE' });
  await till.signIn('ravi@banyan.example');
  const { told } = await bring(
    'by-ravi.csv',
    csv('Selvam,+919810000020,,5,', 'Again,+919810000021,First@shop.example,0,', 'Mani,+919810000022,,0,'),
  );
  expect(told).toEqual(['2 openingCreditNotAllowed', '3 emailExists', '4 ok']);
});
