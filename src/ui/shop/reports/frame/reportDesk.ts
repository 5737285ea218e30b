// A report's question and its answer. All rows come at once and are turned over here. Only the newest answer counts, so that the rows on
// the page always belong to the days and the business above them.

import type { ReportAnswer } from '../../../../rules/shop/reports/reportFields.ts';
import type { JsonRecord } from '../../../../rules/values.ts';
import type { ExportType, ReportCallPair } from '../../../base/api/reports.ts';
import type { ShopDates } from '../../../base/dates.ts';
import { withFirstDay, withLastDay } from '../../../base/days/dayRange.ts';
import { createView } from '../../../base/desk.ts';
import { type Said, saidBy } from '../../../base/said.ts';
import type { ServerFile } from '../../../base/serverFile.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { type BusinessIds, firstReportDays, isReportRangeAllowed, withBusinessIds } from './businessChoice.ts';
import { type ReportOrigin, readOrigin } from './reportAnswer.ts';

export const REPORT_PAGE_SIZES = Object.freeze([10, 25, 50]);
const MOST_ROWS = 10_000;

/** What a report is asked beyond its days. */
export interface ReportParams {
  /** Of the views that some reports have. */
  readonly groupBy?: number;
  readonly customerId?: number;
  readonly orderSource?: number;
  readonly frequencyBand?: string;
  readonly title?: string;
  readonly categoryId?: number;
}

/** The days and the business of a question. */
export interface ReportScope {
  /** "2026-12-30"; null when none is picked. */
  readonly fromDate: string | null;
  readonly toDate: string | null;
  readonly businessIds: BusinessIds;
}

export interface ReportView<Answer = unknown> {
  readonly fromDate: string | null;
  readonly toDate: string | null;
  /** As the report reads it; that of an empty one as long as there is none. */
  readonly answer: Answer;
  readonly origin: ReportOrigin;
  readonly isLoading: boolean;
  readonly isExporting: boolean;
  readonly dateProblem: Said | null;
  readonly pageProblem: Said | null;
  /** From 1. */
  readonly currentPage: number;
  readonly pageSize: number;
  readonly extraParams: ReportParams;
  /** The newest question that was answered, well or not; a new object each time. */
  readonly answered: ReportScope | null;
  /** What it got was no answer. */
  readonly hasFailed: boolean;
}

export interface ReportOptions {
  /** One day alone will do. */
  readonly datesOptional?: boolean;
  /** False: the first search waits for its button. */
  readonly autoSearch?: boolean;
  readonly extraParams?: ReportParams;
}

export interface ReportDeskDeps extends ReportCallPair {
  readonly dates: Pick<ShopDates, 'todayKey'>;
  readonly saveFile: (file: ServerFile) => void;
}

/** Whether these days were asked for: an empty table then says that there was nothing, else how to ask. */
export const areDaysAnswered = ({ answered, hasFailed, fromDate, toDate }: ReportView): boolean =>
  !hasFailed && answered?.fromDate === fromDate && answered.toDate === toDate;

export type ReportDesk<Answer = unknown> = ReturnType<typeof createReportDesk<Answer>>;

export function createReportDesk<Answer>(
  { fetch, download, dates, saveFile }: ReportDeskDeps,
  read: (answer: JsonRecord) => Answer,
  { datesOptional = false, autoSearch = true, extraParams = {} }: ReportOptions = {},
) {
  const answerIn = (reply: JsonRecord) => ({ answer: read(reply), origin: readOrigin(reply) });
  const nothing = answerIn({});
  const { change, ...shown } = createView<ReportView<Answer>>({
    ...firstReportDays(dates.todayKey()),
    ...nothing,
    isLoading: autoSearch, // it never begins with the words of an empty report
    isExporting: false,
    dateProblem: null,
    pageProblem: null,
    currentPage: 1,
    pageSize: REPORT_PAGE_SIZES[0] ?? 10,
    extraParams,
    answered: null,
    hasFailed: false,
  });
  let businessIds: BusinessIds;
  let isOpen = false;
  let question = 0;

  const scope = (): ReportScope => {
    const { fromDate, toDate } = shown.view();
    return { fromDate, toDate, businessIds };
  };
  const isTooLong = ({ fromDate, toDate }: ReportScope) => !isReportRangeAllowed(businessIds, fromDate, toDate);

  function missingDay({ fromDate, toDate }: ReportScope): TextKey | null {
    if (datesOptional || (fromDate === null) === (toDate === null)) return null;
    return toDate === null ? 'reports.selectToDate' : 'reports.selectFromDate';
  }

  async function search(): Promise<void> {
    const asked = scope();
    const missing = missingDay(asked);
    if (missing) return change({ dateProblem: missing });
    question += 1;
    const own = question;
    if (isTooLong(asked)) {
      return change({ ...nothing, isLoading: false, pageProblem: 'reports.bizRangeTooLong', answered: null });
    }
    change({ isLoading: true, dateProblem: null, pageProblem: null, currentPage: 1 });
    const { fromDate, toDate } = asked;
    const body = { page: 1, pageSize: MOST_ROWS, fromDate, toDate, ...shown.view().extraParams };
    const answer = await fetch(withBusinessIds(body, businessIds)).then(
      (reply) => ({ ...answerIn(reply), hasFailed: false }),
      (error: unknown) => ({ ...nothing, pageProblem: saidBy(error, 'reports.failedToLoad'), hasFailed: true }),
    );
    if (own === question) change({ ...answer, isLoading: false, answered: asked });
  }

  /** Whatever is on its way has been replaced. */
  function empty(part: Partial<ReportView<Answer>> = {}): void {
    question += 1;
    change({ ...nothing, isLoading: false, pageProblem: null, answered: null, ...part });
  }

  async function exportAs(exportType: ExportType): Promise<void> {
    const asked = scope();
    if (isTooLong(asked)) return change({ pageProblem: 'reports.bizRangeTooLong' });
    if (!download || shown.view().isExporting) return;
    change({ isExporting: true });
    const { fromDate, toDate } = asked;
    const body = { fromDate, toDate, exportType, ...shown.view().extraParams };
    const problem = await download(withBusinessIds(body, businessIds)).then(
      (file) => keep(file),
      (error: unknown) => saidBy(error, 'reports.exportFailed'),
    );
    change({ isExporting: false, ...(problem && { pageProblem: problem }) });
  }

  function keep(file: ServerFile | null): Said | null {
    if (file === null) return 'reports.noFileContent';
    saveFile(file);
    return null;
  }

  return Object.freeze({
    ...shown,
    search,
    exportAs,
    /** The screen tells it when it comes, and at each other choice. */
    askFor(ids: BusinessIds): void {
      businessIds = ids;
      const isFirst = !isOpen;
      isOpen = true;
      if (autoSearch) void search();
      else if (!isFirst) empty();
    },
    reset: () => empty({ fromDate: null, toDate: null, dateProblem: null, currentPage: 1 }),
    setFromDate: (day: string) => change({ ...withFirstDay(day || null, shown.view()), dateProblem: null }),
    setToDate: (day: string) => change({ ...withLastDay(day || null, shown.view()), dateProblem: null }),
    /** The whole record; asks nothing. */
    setExtraParams: (params: ReportParams) => change({ extraParams: params }),
    turnTo: (currentPage: number) => change({ currentPage }),
    setPageSize: (pageSize: number) => change({ pageSize, currentPage: 1 }),
    clearPageProblem: () => change({ pageProblem: null }),
  });
}

/** Those on the page that is open. */
export const rowsOnPage = <Row>({
  answer: { rows },
  currentPage,
  pageSize,
}: Pick<ReportView<ReportAnswer<Row>>, 'answer' | 'currentPage' | 'pageSize'>): readonly Row[] =>
  rows.slice((currentPage - 1) * pageSize, currentPage * pageSize);
