import { expect, test } from 'vitest';
import { rowsBy } from '../../../../rules/shop/reports/reportFields.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import { ApiError } from '../../../base/api/apiError.ts';
import { createReportCalls, ExportType } from '../../../base/api/reports.ts';
import type { ServerFile } from '../../../base/serverFile.ts';
import { areDaysAnswered, createReportDesk, type ReportOptions } from './reportDesk.ts';

const read = (answer: JsonRecord) => ({ ...rowsBy(({ name }) => ({ name }))(answer), loyalty: answer.loyalty ?? null });

function open(options?: ReportOptions) {
  const asked: Readonly<JsonRecord>[] = [];
  const answers: PromiseWithResolvers<JsonRecord>[] = [];
  const saved: ServerFile[] = [];
  const apiPost = (_path: string, body: Readonly<JsonRecord>) => {
    asked.push(body);
    const answer = Promise.withResolvers<JsonRecord>();
    answers.push(answer);
    return answer.promise;
  };
  const reports = createReportCalls({ apiPost, apiGet: apiPost });
  const deps = {
    ...reports.report('SalesByItem'),
    dates: { todayKey: () => '2026-12-30' },
    saveFile: (file: ServerFile) => void (atob(file.content) && saved.push(file)),
  };
  return { desk: createReportDesk(deps, read, options), asked, answers, saved };
}
const rowsOf = (name: string) => ({ code: '0', data: [{ name }], loyalty: { net: 1 } });
const settled = () => new Promise((resolve) => setImmediate(resolve));

test('a report opens with the last 31 days, and always shows the answer to the newest request', async () => {
  const { desk, asked, answers } = open({ extraParams: { groupBy: 2 } });
  expect(desk.view().isLoading).toBe(true);
  desk.askFor(undefined);
  desk.askFor([12]);
  expect(asked).toEqual([
    { page: 1, pageSize: 10_000, fromDate: '2026-11-30', toDate: '2026-12-30', groupBy: 2 },
    { page: 1, pageSize: 10_000, fromDate: '2026-11-30', toDate: '2026-12-30', groupBy: 2, businessIds: [12] },
  ]);
  answers[1]?.resolve(rowsOf('bakery'));
  await settled();
  answers[0]?.resolve(rowsOf('grocery'));
  await settled();
  expect(desk.view()).toMatchObject({ answer: { rows: [{ name: 'bakery' }], loyalty: { net: 1 } }, isLoading: false });

  void desk.search();
  desk.reset();
  answers[2]?.resolve(rowsOf('late'));
  await settled();
  expect(desk.view()).toMatchObject({ answer: { rows: [] }, fromDate: null, toDate: null, isLoading: false });
});

test('a report is called empty only while its dates are the ones that were searched', async () => {
  const { desk, answers } = open();
  desk.askFor(undefined);
  expect(areDaysAnswered(desk.view())).toBe(false);
  answers[0]?.resolve({ code: '0', data: [] });
  await settled();
  expect(areDaysAnswered(desk.view())).toBe(true);
  void desk.search();
  answers[1]?.reject(new Error('Busy'));
  await settled();
  desk.clearPageProblem();
  expect(areDaysAnswered(desk.view()), 'nobody knows').toBe(false);
  desk.setFromDate('2026-12-01');
  expect(areDaysAnswered(desk.view())).toBe(false);
  desk.reset();
  expect(areDaysAnswered(desk.view())).toBe(false);
});

test.each([
  ['setFromDate', '2027-01-03', '2027-01-03', '2027-01-03'],
  ['setToDate', '2026-11-02', '2026-11-02', '2026-11-02'],
  ['setToDate', '2026-12-02', '2026-11-30', '2026-12-02'],
] as const)('after %s %s the report runs from %s to %s', (set, day, fromDate, toDate) => {
  const { desk } = open();
  desk[set](day);
  expect(desk.view()).toMatchObject({ fromDate, toDate });
});

test('a search needs both days, and one that fails leaves no older rows', async () => {
  const { desk, asked, answers } = open();
  desk.askFor(undefined);
  answers[0]?.resolve(rowsOf('grocery'));
  await settled();
  desk.setToDate('');
  await desk.search();
  expect([asked.length, desk.view().dateProblem]).toEqual([1, 'reports.selectToDate']);
  desk.setToDate('2026-12-01');
  const searched = desk.search();
  answers[1]?.reject(new ApiError('Reports come from the server.', 'NEEDS_INTERNET'));
  await searched;
  expect(desk.view()).toMatchObject({ answer: { rows: [] }, pageProblem: { words: 'Reports come from the server.' } });
  desk.setFromDate('2025-01-01');
  const ofOneShop = desk.search();
  answers[2]?.resolve(rowsOf('grocery'));
  await ofOneShop;
  expect(areDaysAnswered(desk.view())).toBe(true);
  desk.askFor('all');
  expect([asked.length, desk.view().pageProblem, areDaysAnswered(desk.view())]).toEqual([3, 'reports.bizRangeTooLong', false]);
});

test('an exported file is saved as the server sent it, and a missing or incomplete one is reported', async () => {
  const { desk, answers, saved } = open({ autoSearch: false });
  desk.askFor(undefined);
  const first = desk.exportAs(ExportType.EXCEL);
  void desk.exportAs(ExportType.EXCEL); // pressed twice
  answers[0]?.resolve({ code: '0', content: 'UEs=' });
  await first;
  expect([answers.length, saved.map(({ name }) => name)]).toEqual([1, ['report.xlsx']]);
  for (const [at, reply] of [{}, { content: 'UEsDB' }].entries()) {
    const next = desk.exportAs(ExportType.PDF);
    answers[at + 1]?.resolve({ code: '0', ...reply });
    await next;
    expect([saved.length, desk.view()]).toMatchObject([1, { isExporting: false, pageProblem: 'reports.noFileContent' }]);
    desk.clearPageProblem();
  }
});
