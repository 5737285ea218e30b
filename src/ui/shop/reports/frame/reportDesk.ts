// The request for a report, and its answer. All rows come at once and are divided into pages here. Only the answer to the latest request is
// used, so that the rows always belong to the dates and the business above them.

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

/** The parameters of a report beside its dates. */
export interface ReportParams {
  /** The number of one of the views that some reports have. */
  readonly groupBy?: number;
  readonly customerId?: number;
  readonly orderSource?: number;
  readonly frequencyBand?: string;
  readonly title?: string;
  readonly categoryId?: number;
}

/** The dates and the business of a request. */
export interface ReportScope {
  /** "2026-12-30"; null when none is picked. */
  readonly fromDate: string | null;
  readonly toDate: string | null;
  readonly businessIds: BusinessIds;
}

export interface ReportView<Answer = unknown> {
  readonly fromDate: string | null;
  readonly toDate: string | null;
  /** The answer as the report reads it. Until there is one, an empty answer. */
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
  /** The latest request that was answered or failed; a new object each time. */
  readonly answered: ReportScope | null;
  /** True when that request failed. */
  readonly hasFailed: boolean;
}

export interface ReportOptions {
  /** True: one date may be given without the other. */
  readonly datesOptional?: boolean;
  /** False: nothing is loaded before the first press of Search. */
  readonly autoSearch?: boolean;
  readonly extraParams?: ReportParams;
}

export interface ReportDeskDeps extends ReportCallPair {
  readonly dates: Pick<ShopDates, 'todayKey'>;
  readonly saveFile: (file: ServerFile) => void;
}

/** True when these dates were searched. An empty table then says that there was nothing; otherwise it says how to search. */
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
    isLoading: autoSearch, // so that the page doesn't open with the text of an empty report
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

  /** Empties the report, and ignores an answer that is still on its way. */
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
    /** Called when the screen opens, and whenever another business is chosen. */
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
    /** Replaces all parameters, without a search. */
    setExtraParams: (params: ReportParams) => change({ extraParams: params }),
    turnTo: (currentPage: number) => change({ currentPage }),
    setPageSize: (pageSize: number) => change({ pageSize, currentPage: 1 }),
    clearPageProblem: () => change({ pageProblem: null }),
  });
}

/** The rows on the open page. */
export const rowsOnPage = <Row>({
  answer: { rows },
  currentPage,
  pageSize,
}: Pick<ReportView<ReportAnswer<Row>>, 'answer' | 'currentPage' | 'pageSize'>): readonly Row[] =>
  rows.slice((currentPage - 1) * pageSize, currentPage * pageSize);
