// What the cloud says while it reads a photo or a menu. A refusal is an answer here and no error, because the screens tell one from the other.

import { isRecord, type JsonRecord, numberOf, text } from '../../../../rules/values.ts';
import { ApiError } from '../../../base/api/apiError.ts';
import type { AdapterReply } from '../../../base/api/requestAdapter.ts';

export interface ReaderRefusal {
  /** A word of the server; null when it gave none. */
  readonly reason: string | null;
  readonly message: string;
  /** Whole numbers above 0, where it named them. */
  readonly maxPages: number | null;
  readonly limit: number | null;
}

export interface OcrJobStatus {
  readonly state: string;
  /** 0 when they are not known. */
  readonly page: number;
  readonly pages: number;
  /** How many jobs are ahead. */
  readonly queuePosition: number;
}

const REFUSED = '-1';
const JOB_ID = /^[A-Za-z0-9-]{1,64}$/;

export const wholeOf = (value: unknown) => Math.max(0, Math.trunc(numberOf(value)));

export const answerCodeOf = ({ code, responseCode }: JsonRecord): string => String(code ?? responseCode);

export const dataOf = ({ data }: JsonRecord): JsonRecord => (isRecord(data) ? data : {});

/** Of the job that reads on: null when it can't be asked for, undefined when there is none. */
export function jobIdOf({ jobId }: JsonRecord): string | null | undefined {
  if (jobId == null) return undefined;
  const id = String(jobId);
  return JOB_ID.test(id) ? id : null;
}

export const jobStatusOf = ({ state, page, pages, queuePosition }: JsonRecord): OcrJobStatus => ({
  state: text(state) ?? 'queued',
  page: wholeOf(page),
  pages: wholeOf(pages),
  queuePosition: wholeOf(queuePosition),
});

/** Null when the answer is no refusal. */
export function readRefusal(answer: JsonRecord): ReaderRefusal | null {
  if (answerCodeOf(answer) !== REFUSED) return null;
  const told = { ...dataOf(answer), ...answer };
  return {
    reason: text(told.reason),
    message: text(answer.message) ?? '',
    maxPages: wholeOf(told.maxPages) || null,
    limit: wholeOf(told.limit) || null,
  };
}

export const isCancelled = (error: unknown): boolean =>
  error instanceof Error && (error.name === 'CanceledError' || error.name === 'AbortError');

/** The envelope as the server sent it, also when it refuses; null without one. Throws when nobody answered, or the user has given up. */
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

/** The two scripts that the reader knows. */
export const ocrLanguage = (language: string): 'ar' | 'en' => (language.trim().toLowerCase().startsWith('ar') ? 'ar' : 'en');
