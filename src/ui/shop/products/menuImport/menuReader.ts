// Turns a file into rows: a table is answered at once, a photo or a PDF becomes a job that is asked for until it is done.

import { recordOf } from '../../../../rules/values.ts';
import { type ApiFile, fileToSend } from '../../../base/api/uploadFile.ts';
import type { Said } from '../../../base/said.ts';
import type { Shop } from '../../../base/shop.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { TextValues } from '../../../locales/fillText.ts';
import {
  type OcrJobStatus,
  ocrLanguage,
  type ReaderRefusal,
  readAnswer,
  unwrapApiReply,
  wholeOf,
} from '../reading/readerAnswer.ts';
import { waitForOcrJob } from '../reading/waitForOcrJob.ts';
import { MENU_ROWS_MAX, type ReadRow, readRowsOf } from './rows/menuRows.ts';

/** A text of this program, with `reason` filled in, or the refusal of the reader. */
export type ImportProblem =
  { readonly key: TextKey; readonly values?: TextValues; readonly reason?: Said } | { readonly refusal: Partial<ReaderRefusal> };

/** How much of a long menu was read: the cloud stops after some pages. */
export interface PagesRead {
  readonly pagesRead: number;
  readonly pagesTotal: number;
}

/** Null when the user has cancelled. */
export type MenuRead =
  { readonly rows: readonly ReadRow[]; readonly firstPages: PagesRead | null } | { readonly problem: ImportProblem } | null;

export interface Reading {
  readonly signal: AbortSignal;
  readonly onStatus: (status: OcrJobStatus) => void;
}

export interface MenuReader {
  /** Throws when nobody answered. `onJob` is called when reading takes longer: the result can then be asked for by this id. */
  send(file: ApiFile, isPhoto: boolean, reading: Reading & { readonly onJob: (jobId: string) => void }): Promise<MenuRead>;
  follow(jobId: string, reading: Reading): Promise<MenuRead>;
}

export interface MenuReaderDeps extends Pick<Shop, 'requestAdapter' | 'clock' | 'timers'> {
  /** The code of the language that the screens show. */
  readonly language: string;
}

const PATH = '/v3/Menu/ImportRead';
const LIMITS = { pollMs: 2000, giveUpMs: 30 * 60_000, mostMisses: 15 };
/** Their texts ask for a better photo, which makes no sense for a table. */
const OF_PHOTOS: ReadonlySet<string | null> = new Set(['unreadable', 'nothingFound']);

export function createMenuReader({ requestAdapter, clock, timers, language }: MenuReaderDeps): MenuReader {
  async function follow(jobId: string, { signal, onStatus }: Reading): Promise<MenuRead> {
    const ask = () => unwrapApiReply(requestAdapter.get(`${PATH}/${encodeURIComponent(jobId)}`, { signal }));
    const end = await waitForOcrJob({ ...LIMITS, ask, signal, onStatus, clock, timers });
    if (end.kind === 'cancelled') return null;
    if (end.kind === 'done') return rowsOr({ refusal: { reason: 'nothingFound' } }, end.result);
    return { problem: { refusal: end.refusal } };
  }

  return Object.freeze<MenuReader>({
    follow,
    async send(file, isPhoto, { onJob, ...reading }) {
      const body = { file: await fileToSend(file), fields: { ocrAsync: '1', ocrLang: ocrLanguage(language) } };
      const answer = readAnswer((await unwrapApiReply(requestAdapter.post(PATH, body, { signal: reading.signal }))) ?? {});
      if ('refusal' in answer) {
        const { refusal } = answer;
        return { problem: { refusal: isPhoto || !OF_PHOTOS.has(refusal.reason) ? refusal : { ...refusal, reason: null } } };
      }
      const { id, status } = answer.job;
      if (id === undefined) return rowsOr({ key: 'menuImport.readFailed' }, answer.data);
      if (id === null) return { problem: { key: 'menuImport.readFailed' } };
      onJob(id);
      reading.onStatus(status);
      return follow(id, reading);
    },
  });
}

/** Null when all pages were read, or when their number is not known. */
export function firstPagesOf(data: unknown): PagesRead | null {
  const { pagesRead, pagesTotal } = recordOf(recordOf(data).ocr);
  const pages = { pagesRead: wholeOf(pagesRead), pagesTotal: wholeOf(pagesTotal) };
  return pages.pagesRead > 0 && pages.pagesTotal > pages.pagesRead ? pages : null;
}

function rowsOr(nothing: ImportProblem, data: unknown): MenuRead {
  const rows = readRowsOf(data);
  if (rows.length === 0) return { problem: nothing };
  if (rows.length <= MENU_ROWS_MAX) return { rows, firstPages: firstPagesOf(data) };
  return { problem: { key: 'catalog.importTooManyRows', values: { count: rows.length, max: MENU_ROWS_MAX } } };
}
