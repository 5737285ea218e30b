import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import type { RouterReply } from '../../../../contracts/requests.ts';
import { type CustomerImportRow, readImportRow } from '../../../../rules/shop/customers/importRecord.ts';
import type { Translate } from '../../../locales/translate.ts';
import { createImportDesk } from './importDesk.ts';
import { importProblems, importRowProblemText } from './importRows.ts';

const PREVIEW = '/v3/Customer/ImportPreview';
const ROWS = [
  { rowNo: 4, status: 'ok', name: 'Mani', phone: '+919810000004', openingCredit: 0 },
  { rowNo: 3, status: 'error', errorCode: 'phoneDuplicateInFile', dupOfRow: 2 },
  { rowNo: 2, status: 'ok', name: 'Selvi', phone: '+919810000002', openingCredit: null, notes: 'old' },
];

function openImport(saved: RouterReply) {
  const answer: Answer = ({ url }) => (url === PREVIEW ? accepted({ data: { rows: ROWS, decimals: 3 } }) : saved);
  const { shop, sent } = openPageShop({ answer });
  return { desk: createImportDesk(shop), sent };
}
const file = (name = 'customers.csv', size = 9) => ({ name, size, type: '', arrayBuffer: async () => new ArrayBuffer(size) });

test('only the valid rows are saved, once, and rows with a problem are listed in the order of the file', async () => {
  const rows = [
    { rowNo: 2, status: 'added', errorCode: 'openingCreditFailed' },
    { rowNo: 4, status: 'added' },
  ];
  const { desk, sent } = openImport(accepted({ data: { added: 2, rows } }));
  await desk.choose(file());
  await Promise.all([desk.save(), desk.save()]);
  expect(sent.slice(1).map(({ data }) => data)).toEqual([
    {
      dryRun: false,
      rows: [
        { rowNo: 4, name: 'Mani', phone: '+919810000004', email: '', openingCredit: '0', notes: '' },
        { rowNo: 2, name: 'Selvi', phone: '+919810000002', email: '', openingCredit: '', notes: 'old' },
      ],
    },
  ]);
  const { step, preview, saved } = desk.view();
  expect([step, importProblems(preview, saved).map(({ rowNo }) => rowNo)]).toEqual(['done', [2, 3]]);
});

test('the customers added from several files are counted together', async () => {
  const { desk } = openImport(accepted({ data: { added: 2, rows: [] } }));
  for (const name of ['old.csv', 'older.csv']) {
    await desk.choose(file(name));
    await desk.save();
    desk.startAgain();
  }
  expect(desk.view()).toMatchObject({ step: 'upload', added: 4, saved: { added: 0 } });
});

test.each<[string, RouterReply, unknown]>([
  ['another import runs', { ok: true, data: { code: -1, message: 'no', reason: 'busy' } }, 'customerImport.refusal.busy'],
  ['the line is gone', offline, { words: expect.stringContaining('internet') }],
])('when %s the preview stays, to be saved again', async (_, saved, problem) => {
  const { desk } = openImport(saved);
  await desk.choose(file());
  await desk.save();
  expect(desk.view()).toMatchObject({ step: 'preview', isBusy: false, problem, preview: { rows: ROWS } });
});

test.each([
  ['CUSTOMERS.XLSX', 2 * 1024 * 1024, null],
  ['customers.csv', 2 * 1024 * 1024 + 1, 'customerImport.refusal.tooLarge'],
  ['customers.xls', 9, 'customerImport.refusal.wrongFileType'],
  ['customers', 9, 'customerImport.refusal.wrongFileType'],
])('choosing the file %s of %d bytes gives the problem %s', async (name, size, problem) => {
  const { desk, sent } = openImport(accepted());
  await desk.choose(file(name, size));
  expect([desk.view().problem, sent.length]).toEqual([problem, problem === null ? 1 : 0]);
});

test('a chosen file that no longer exists is reported in the screen’s own words', async () => {
  const { desk } = openImport(accepted());
  const gone = new DOMException('A requested file or directory could not be found.', 'NotFoundError');
  await desk.choose({ ...file(), arrayBuffer: () => Promise.reject(gone) });
  expect(desk.view()).toMatchObject({ step: 'upload', isBusy: false, problem: 'customerImport.readFailed' });
});

const inKeys = ((key: string, values: object) => `${key} ${JSON.stringify(values)}`) as Translate;

test.each<[Partial<CustomerImportRow>, string]>([
  [{ errorCode: 'phoneDuplicateInFile', dupOfRow: 3 }, 'customerImport.err.phoneDuplicateInFile {"row":"3","decimals":2}'],
  [{ errorCode: 'phoneInvalid', message: 'Too short for India' }, 'Too short for India'],
  [{ errorCode: 'somethingNew', message: 'The server’s own words' }, 'The server’s own words'],
  [{ message: 'said without a reason' }, ''],
])('the import row %j gets the text of its problem', (row, text) => {
  expect(importRowProblemText(readImportRow(row), 2, inKeys)).toBe(text);
});
