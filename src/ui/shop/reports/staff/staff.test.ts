import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import { makeApiErrorShape, type RouterReply } from '../../../../contracts/requests.ts';
import { checkStaffRange, defaultStaffRange } from '../../../../rules/shop/reports/staffRange.ts';
import { readStaffReport } from '../../../../rules/shop/reports/staffReport.ts';
import { ExportType } from '../../../base/api/reports.ts';
import type { ServerFile } from '../../../base/serverFile.ts';
import { staffReportSaid } from '../../../locales/features/staffReport.ts';
import { createStaffDesk, staffReportView } from './staffDesk.ts';
import { staffReportRows } from './staffReport.ts';

test.each([
  ['2024-01-01', '2024-04-01', null],
  ['2024-01-01', '2024-04-02', 'rangeTooLong'],
  ['2026-05-05', '2026-05-05', null],
  ['2026-05-05', '2026-05-04', 'rangeBackwards'],
  ['2026-5-5', '2026-05-05', 'error'],
  ['', '2026-05-05', 'error'],
])('the days from %s to %s have the fault %s', (fromDate, toDate, fault) =>
  expect(checkStaffRange({ fromDate, toDate })).toBe(fault),
);

test('the staff report starts with the last seven days', () => {
  expect(defaultStaffRange('2026-03-03')).toEqual({ fromDate: '2026-02-25', toDate: '2026-03-03' });
  expect(defaultStaffRange('?')).toEqual({ fromDate: '?', toDate: '?' });
});

const days = (...dates: readonly string[]) => dates.map((date) => ({ date, bills: 1 }));
const REPLY = {
  state: 'ok',
  employees: [
    { employeeId: 2, employeeName: 'Ravi', days: days('2026-03-01', '2026-03-02', '2026-03-03'), totals: { bills: 3 } },
    { employeeId: 3, employeeName: 'Meena', totals: { bills: 4, payments: { 5: '20.5' } } },
  ],
  paymentTypes: [{ id: 5, name: 'UPI' }],
  totals: { bills: 7 },
};

test('each employee has a row for each day and a total, and the last row is the total of all', () => {
  const reply = readStaffReport(REPLY);
  const rows = reply ? staffReportRows(reply) : [];
  expect(rows.map(({ key, figures }) => [key, figures.bills])).toEqual([
    ['2-2026-03-01', 1],
    ['2-2026-03-02', 1],
    ['2-2026-03-03', 1],
    ['2-total', 3],
    ['3-total', 4],
    ['all-total', 7],
  ]);
  expect(rows.map(({ figures }) => figures.payments['5'] ?? 0)).toEqual([0, 0, 0, 0, 20.5, 0]);
});

const SHOWN = {
  fromDate: '',
  toDate: '',
  rangeProblem: null,
  exportProblem: null,
  loading: false,
  exporting: false,
  failed: null,
};
test.each([
  ['hidden', false, { reply: readStaffReport(REPLY) }],
  ['loading', true, { loading: true, reply: readStaffReport(REPLY) }],
  ['offline', true, { failed: 'offline', reply: readStaffReport(REPLY) }],
  ['empty', true, { reply: readStaffReport({ state: 'ok', employees: [] }) }],
  ['empty', true, { reply: readStaffReport({ ...REPLY, state: 'noBills' }) }],
  ['table', true, { reply: readStaffReport(REPLY) }],
  ['idle', true, {}],
] as const)('the state of the staff report is %s', (expected, canView, part) =>
  expect(staffReportView(canView, { ...SHOWN, reply: null, ...part })).toBe(expected),
);

function openDesk(answer: () => RouterReply | Promise<RouterReply>) {
  const page = openPageShop({ answer });
  const { calls, dates, timers, log } = page.shop;
  const saved: ServerFile[] = [];
  const saveFile = (file: ServerFile) => void saved.push(file);
  return { ...page, saved, desk: createStaffDesk({ calls: calls.reports, dates, isOnline: () => true, saveFile, timers, log }) };
}

test('the staff report loads by itself, and shows only the answer to the newest request', async () => {
  const waiting: ((reply: RouterReply) => void)[] = [];
  const { desk, sent, time } = openDesk(() => new Promise((give) => waiting.push(give)));
  desk.begin();
  await time.advance(30);
  expect(sent.map(({ data }) => data)).toEqual([{ fromDate: '2025-12-30', toDate: '2026-01-05' }]);
  void desk.load();
  await time.advance(0);
  waiting[1]?.(accepted({ data: REPLY }));
  await time.advance(0);
  waiting[0]?.(accepted({ data: { state: 'noBills' } }));
  await time.advance(0);
  expect(desk.view()).toMatchObject({ loading: false, reply: { totals: { bills: 7 } } });
});

const refusal = (reason: string, message: string): RouterReply => ({
  ok: false,
  error: { ...makeApiErrorShape(message, 'BUSINESS_ERROR'), reason },
});

test.each([
  ['no network', offline, { failed: 'offline', rangeProblem: null }],
  ['an answer without figures', accepted(), { failed: 'error' }],
  ['days that the server refuses', refusal('invalidInput', 'Too long.'), { failed: null, rangeProblem: { words: 'Too long.' } }],
  ['a server in trouble', refusal('other', 'Down.'), { failed: 'error' }],
])('the staff report names the problem: %s', async (_what, answer, expected) => {
  const { desk } = openDesk(() => answer);
  await desk.load();
  expect(desk.view()).toMatchObject({ ...expected, loading: false });
});

test('an export has the days that are chosen now, and is saved under the server’s file name or the usual one', async () => {
  let answer = accepted({ content: 'QQ==' });
  const { desk, sent, saved } = openDesk(() => answer);
  desk.setFromDate('2026-01-01');
  await desk.exportAs(ExportType.EXCEL);
  answer = accepted({ content: 'QQ==', fileName: 'staff.pdf', mimeType: 'application/x-pdf' });
  await desk.exportAs(ExportType.PDF);
  expect(sent.map(({ data }) => data)).toEqual([
    { fromDate: '2026-01-01', toDate: '2026-01-05', exportType: 2 },
    { fromDate: '2026-01-01', toDate: '2026-01-05', exportType: 1 },
  ]);
  expect(saved.map(({ name, type }) => [name, type.slice(0, 20)])).toEqual([
    ['detailed-staff-report.xlsx', 'application/vnd.open'],
    ['staff.pdf', 'application/x-pdf'],
  ]);
  answer = offline;
  await desk.exportAs(ExportType.PDF);
  expect(desk.view()).toMatchObject({ exporting: false, exportProblem: staffReportSaid('exportFailed') });
  desk.setFromDate('2026-02-01');
  await desk.exportAs(ExportType.PDF);
  expect(sent.at(-1)).toMatchObject({ data: { fromDate: '2026-02-01', toDate: '2026-02-01' } });
});
