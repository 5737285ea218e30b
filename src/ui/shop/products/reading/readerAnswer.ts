// The cloud's answers while it reads a photo or a menu. A refusal is returned, not thrown: the screens tell it apart from an error.

import { isRecord, type JsonRecord, numberOf, recordOf, text, trimmedTextOf } from '../../../../rules/values.ts';
import { ApiError } from '../../../base/api/apiError.ts';
import type { AdapterReply } from '../../../base/api/requestAdapter.ts';

export interface ReaderRefusal {
  /** The server's own word, or "gaveUp", "noAnswer" or "lost"; null when only `message` says why. */
  readonly reason: string | null;
  readonly message: string;
  /** Whole numbers above 0, if the server named them. */
  readonly maxPages: number | null;
  readonly limit: number | null;
}

export interface OcrJobStatus {
  readonly state: string;
  /** These are 0 when they are not known. */
  readonly page: number;
  readonly pages: number;
  /** How many jobs come before this one. */
  readonly queuePosition: number;
}

export interface ReaderJob {
  /** Null when there is a job that can't be asked for, undefined when there is none. */
  readonly id: string | null | undefined;
  readonly status: OcrJobStatus;
  /** Set once the job is done. */
  readonly result: unknown;
}

/** `data`: what was read at once, when there is no job. */
export type ReaderAnswer = { readonly refusal: ReaderRefusal } | { readonly data: unknown; readonly job: ReaderJob };

const REFUSED = '-1';
const JOB_ID = /^[A-Za-z0-9-]{1,64}$/;

export const wholeOf = (value: unknown) => Math.max(0, Math.trunc(numberOf(value)));

export const refusalFor = (reason: string | null, message: unknown = ''): ReaderRefusal => ({
  reason,
  message: trimmedTextOf(message),
  maxPages: null,
  limit: null,
});

function jobIdOf(jobId: unknown): string | null | undefined {
  if (jobId == null) return undefined;
  const id = String(jobId);
  return JOB_ID.test(id) ? id : null;
}

const readJob = ({ jobId, state, page, pages, queuePosition, result }: JsonRecord): ReaderJob => ({
  id: jobIdOf(jobId),
  status: {
    state: text(state) ?? 'queued',
    page: wholeOf(page),
    pages: wholeOf(pages),
    queuePosition: wholeOf(queuePosition),
  },
  result,
});

export function readAnswer(answer: JsonRecord): ReaderAnswer {
  const data = recordOf(answer.data);
  const code = String(answer.code ?? answer.responseCode);
  if (code === REFUSED) {
    const { reason, maxPages, limit } = { ...data, ...answer };
    const numbers = { maxPages: wholeOf(maxPages) || null, limit: wholeOf(limit) || null };
    return { refusal: { ...refusalFor(text(reason), answer.message), ...numbers } };
  }
  if (code !== '0') return { refusal: refusalFor(null, answer.message) };
  if (data.state === 'failed') return { refusal: refusalFor(text(data.reason) ?? 'lost', data.message) };
  return { data: answer.data, job: readJob(data) };
}

export const isCancelled = (error: unknown): boolean =>
  error instanceof Error && (error.name === 'CanceledError' || error.name === 'AbortError');

/** Resolves to the server's answer, even a refusal; null when it is no record. Throws when nobody answered, or the user has cancelled. */
export async function unwrapApiReply(request: Promise<AdapterReply>): Promise<JsonRecord | null> {
  try {
    const { data } = await request;
    return isRecord(data) ? data : null;
  } catch (error) {
    const isAnswer = error instanceof ApiError && (error.reason === 'needsInternet' || !error.retryable);
    if (!isAnswer) throw error;
    return { code: REFUSED, message: error.message, reason: error.status === 403 ? 'noAccess' : error.reason };
  }
}

/** The reader knows only two scripts, Arabic and Latin. */
export const ocrLanguage = (language: string): 'ar' | 'en' => (language.trim().toLowerCase().startsWith('ar') ? 'ar' : 'en');
