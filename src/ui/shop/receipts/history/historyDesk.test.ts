import { expect, test } from 'vitest';
import { type Answer, accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import type { RouterReply } from '../../../../contracts/requests.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import type { ServerFile } from '../../../base/serverFile.ts';
import { createHistoryDesk, type HistoryView, type Person } from './historyDesk.ts';

const LIST = '/v3/Sales/Order/listPM';
const EXPORT = '/v1/Report/SalesOrder/Export';
const bill = (receiptNumber: string, more: JsonRecord = {}) => ({
  receiptNumber,
  status: 1,
  paymentStatus: 11,
  netPrice: 10,
  ...more,
});
const pageOf = (data: readonly JsonRecord[], info: JsonRecord = { totalRecords: 42, totalPages: 5, netSales: 99 }) =>
  accepted({ data, info });

/** `waiting`: the uuids of the bills that are still to be uploaded. */
function openHistory(answer: Answer, customer: Person | null = null, waiting: ReadonlySet<string> = new Set()) {
  const bridge = { isPendingUpload: (uuid: string) => waiting.has(uuid) };
  const { shop, sent, logged, time, pulled } = openPageShop({ answer, bridge });
  const files: ServerFile[] = [];
  const desk = createHistoryDesk({ ...shop, customer, saveFile: (file) => void files.push(file) });
  const asked = (url = LIST) => sent.filter((request) => request.url === url).map(({ data }) => data);
  return { desk, files, asked, logged, time, tellUploads: () => pulled(0), close: desk.open?.() };
}
const shown = ({ rows }: HistoryView) => rows?.map(({ receiptNumber }) => receiptNumber);

test('an answer to an older request is ignored', async () => {
  const answers: ((reply: RouterReply) => void)[] = [];
  const { desk, asked, time } = openHistory(({ url }) =>
    url === LIST ? new Promise((answer) => answers.push(answer)) : accepted(),
  );
  desk.turnTo(3);
  desk.filter({ status: '2' });
  await time.advance(0);
  expect(asked()).toMatchObject([{ page: 1 }, { page: 3 }, { page: 1, status: 2 }]);
  answers[2]?.(pageOf([bill('R-1')]));
  await time.advance(0);
  answers[1]?.(pageOf([bill('31')]));
  answers[0]?.(offline);
  await time.advance(0);
  expect(shown(desk.view())).toEqual(['R-1']);
  expect(desk.view()).toMatchObject({ isLoading: false, problem: null, page: 1 });
});

test('typing sends one search, after a pause, and starts at the first page', async () => {
  const { desk, asked, time } = openHistory(() => pageOf([]));
  desk.turnTo(2);
  for (const typed of ['B', 'BC', 'BC-1 ']) {
    desk.type(typed);
    await time.advance(299);
  }
  expect(asked()).toHaveLength(2);
  await time.advance(1);
  expect(asked().slice(2)).toMatchObject([{ referenceNumber: 'BC-1', page: 1 }]);

  desk.type('BC-12');
  desk.clearAll();
  await time.advance(300);
  expect(asked().slice(3)).toMatchObject([{ referenceNumber: null }]);
});

test('a page that fails to load keeps the last one and says why', async () => {
  let answer: RouterReply = pageOf([bill('1'), bill('2', { orderSource: 2 })]);
  const { desk, time, logged } = openHistory(() => answer);
  await time.advance(0);
  expect(desk.view()).toMatchObject({ totalRecords: 42, totalPages: 5, summary: { total: 42, totalSales: 99, pending: 0 } });

  answer = accepted({ data: [bill('1'), bill('2', { orderSource: 2 })] }); // an answer without totals
  desk.filter({ source: '2' });
  await time.advance(0);
  expect(shown(desk.view())).toEqual(['2']);
  expect(desk.view()).toMatchObject({ totalRecords: 42, summary: { total: 42 } });

  answer = offline;
  desk.turnTo(2);
  await time.advance(0);
  expect(shown(desk.view())).toEqual(['2']);
  expect(desk.view()).toMatchObject({ before: 0, isLoading: false, problem: { words: expect.stringContaining('internet') } });
  expect(logged).toContain('history.notLoaded');
});

test('the history says that its totals are of this computer only, until the server has answered', async () => {
  let info: JsonRecord = { totalRecords: 3, totalPages: 1, netSales: 30, desktopLocalOnly: true };
  const { desk, time } = openHistory(() => pageOf([bill('1')], info));
  await time.advance(0);
  expect(desk.view()).toMatchObject({ isLocalOnly: true, summary: { total: 3 } });
  info = { totalRecords: 42, totalPages: 5, netSales: 99 };
  desk.loadBillPage();
  await time.advance(0);
  expect(desk.view()).toMatchObject({ isLocalOnly: false, summary: { total: 42 } });
});

test('the list reloads once when a waiting bill was uploaded, and never for a discarded one', async () => {
  const waiting = new Set(['new']);
  const rows = () => {
    const discarded = bill('2', { uuid: 'discarded', syncState: 'pending_upload' });
    return [
      bill('1', { uuid: 'new', ...(waiting.has('new') ? { syncState: 'pending_upload' } : { invoiceNo: 'I1' }) }),
      discarded,
    ];
  };
  const { desk, asked, time, tellUploads } = openHistory(
    ({ url }) => (url === LIST ? pageOf(rows()) : accepted()),
    null,
    waiting,
  );
  await time.advance(0);
  const before = asked().length;
  tellUploads();
  await time.advance(0);
  expect(asked()).toHaveLength(before);
  waiting.delete('new');
  for (const _status of ['uploaded', 'the next']) {
    tellUploads();
    await time.advance(0);
  }
  expect(asked()).toHaveLength(before + 1);
  expect(desk.view().rows?.[0]).toMatchObject({ invoiceNo: 'I1' });
});

test('a history opened from a customer shows his bills, even when the other customers fail to load', async () => {
  const meera = { value: '7', label: 'Meera (98450)', name: 'Meera' };
  const { desk, asked, time } = openHistory(({ url }) => (url === LIST ? pageOf([]) : offline), meera);
  await time.advance(0);
  expect(asked()).toMatchObject([{ customerId: 7 }]);
  expect(desk.view()).toMatchObject({ customers: [meera], employees: [], problem: null });
});

test.each([
  ['the bills', {}, 'webParity.receiptsExported'],
  ['more than is seen', { status: '2' }, 'webParity.receiptsExportChips'],
] as const)('an export of %s uses the search text as it is at that moment', async (_, filters, text) => {
  const { desk, asked, files, time } = openHistory(({ url }) => (url === EXPORT ? accepted({ content: 'UEs=' }) : pageOf([])));
  desk.filter({ ...filters, fromDate: '2026-05-01', toDate: '2026-05-31' });
  desk.type(' BC-9 ');
  await Promise.all([desk.exportReceipts(), desk.exportReceipts()]);
  expect(asked(EXPORT)).toMatchObject([{ referenceNumber: 'BC-9', exportType: 2 }]);
  expect(files).toMatchObject([{ content: 'UEs=', name: 'Receipts-2026-05-01-2026-05-31.xlsx' }]);
  expect(desk.view()).toMatchObject({ isExporting: false, problem: null, done: { type: 'success', text } });
  await time.advance(300);
});

test.each([
  ['there are none', accepted({ content: null }), 'webParity.receiptsExportEmpty'],
  ['there is no internet', offline, { words: expect.stringContaining('internet') }],
])('no file is made when %s', async (_, answer, problem) => {
  const { desk, files } = openHistory(({ url }) => (url === EXPORT ? answer : pageOf([])));
  await desk.exportReceipts();
  expect(files).toEqual([]);
  expect(desk.view()).toMatchObject({ isExporting: false, done: null, problem });
});
