// Loads the staff report and its files. Only the answer to the latest request is shown. A file is always for the dates that are picked now,
// whatever the table shows.

import type { Timers } from '../../../../contracts/clock.ts';
import type { Log } from '../../../../contracts/log.ts';
import { checkStaffRange, defaultStaffRange, type StaffRange } from '../../../../rules/shop/reports/staffRange.ts';
import type { StaffDetailedReply } from '../../../../rules/shop/reports/staffReport.ts';
import { text } from '../../../../rules/values.ts';
import { ApiError, isNetworkError } from '../../../base/api/apiError.ts';
import type { ExportType, ReportCalls } from '../../../base/api/reports.ts';
import type { ShopDates } from '../../../base/dates.ts';
import { withFirstDay, withLastDay } from '../../../base/days/dayRange.ts';
import { createView } from '../../../base/desk.ts';
import type { Said } from '../../../base/said.ts';
import type { ServerFile } from '../../../base/serverFile.ts';
import { staffReportSaid } from '../../../locales/features/staffReport.ts';

export type StaffFailure = 'offline' | 'error';

export interface StaffState extends StaffRange {
  readonly rangeProblem: Said | null;
  readonly exportProblem: Said | null;
  readonly loading: boolean;
  readonly exporting: boolean;
  readonly failed: StaffFailure | null;
  readonly reply: StaffDetailedReply | null;
}

export type StaffShown = 'hidden' | 'loading' | StaffFailure | 'empty' | 'table' | 'idle';

export interface StaffDeskDeps {
  readonly calls: Pick<ReportCalls, 'fetchStaffDetailedReport' | 'downloadStaffDetailedReport'>;
  readonly dates: Pick<ShopDates, 'todayKey'>;
  readonly isOnline: () => boolean;
  readonly saveFile: (file: ServerFile) => void;
  readonly timers: Timers;
  readonly log: Log;
}

const START_AFTER_MS = 30; // ms, so that a user who only passes through the page causes no request

/** The server's own words when it refuses the dates; null when it gives none, undefined for any other error. */
const refusedDays = (error: unknown): string | null | undefined =>
  error instanceof ApiError && error.reason === 'invalidInput' ? text(error.message) : undefined;

export function createStaffDesk({ calls, dates, isOnline, saveFile, timers, log }: StaffDeskDeps) {
  const { change, ...shown } = createView<StaffState>({
    ...defaultStaffRange(dates.todayKey()),
    rangeProblem: null,
    exportProblem: null,
    loading: false,
    exporting: false,
    failed: null,
    reply: null,
  });
  let question = 0;

  const range = (): StaffRange => {
    const { fromDate, toDate } = shown.view();
    return { fromDate, toDate };
  };

  function problemOf(error: unknown): Partial<StaffState> {
    const refused = refusedDays(error);
    if (refused !== undefined) return { rangeProblem: refused === null ? staffReportSaid('rangeTooLong') : { words: refused } };
    log('reports.staffNotRead', { error: String(error) });
    return { failed: isNetworkError(error) || !isOnline() ? 'offline' : 'error' };
  }

  async function load(): Promise<void> {
    const asked = range();
    const fault = checkStaffRange(asked);
    if (fault) return change({ rangeProblem: staffReportSaid(fault) });
    question += 1;
    const own = question;
    change({ rangeProblem: null, loading: true, failed: null });
    const answer = await calls
      .fetchStaffDetailedReport(asked)
      .then((reply): Partial<StaffState> => ({ reply, failed: reply ? null : 'error' }), problemOf);
    if (own === question) change({ ...answer, loading: false });
  }

  async function exportAs(exportType: ExportType): Promise<void> {
    const asked = range();
    const fault = checkStaffRange(asked);
    if (fault) return change({ rangeProblem: staffReportSaid(fault) });
    if (shown.view().exporting) return;
    change({ exporting: true, exportProblem: null });
    const keep = (file: ServerFile | null) => {
      if (file) saveFile(file);
      else log('reports.staffFileEmpty', { exportType });
      return null;
    };
    const exportProblem = await calls.downloadStaffDetailedReport({ ...asked, exportType }).then(keep, (error: unknown): Said => {
      log('reports.staffFileNotMade', { error: String(error) });
      const refused = refusedDays(error);
      return refused ? { words: refused } : staffReportSaid('exportFailed');
    });
    change({ exporting: false, exportProblem });
  }

  return Object.freeze({
    ...shown,
    load,
    exportAs,
    /** Starts loading, for a user who may see the report; returns the function that ends it. */
    begin() {
      const start = timers.setTimeout(() => void load(), START_AFTER_MS);
      return () => {
        timers.clearTimeout(start);
        question += 1;
      };
    },
    setFromDate: (day: string) => day && change(withFirstDay(day, shown.view())),
    setToDate: (day: string) => day && change(withLastDay(day, shown.view())),
  });
}

export function staffReportView(canView: boolean, { loading, failed, reply }: StaffState): StaffShown {
  if (!canView) return 'hidden';
  if (loading) return 'loading';
  if (failed !== null) return failed;
  if (reply === null) return 'idle';
  return reply.employees.length === 0 ? 'empty' : 'table';
}
