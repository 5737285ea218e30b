// The API's envelope. Success is the text "0", a refusal carries a number. The payload stands in exactly one
// place: `data`, `details` or a member of its own beside code and message.

import type { JsonRecord } from '../../src/rules/values.ts';
import type { Reply } from './endpoint.ts';

export const Code = Object.freeze({
  Refused: -1,
  WrongSignIn: 58,
  System: 100,
  Fields: 101,
  SignInAgain: 401,
  Forbidden: 403,
  NotFound: 404,
  TooMany: 429,
  Elsewhere: 1012,
  Busy: 1013,
});

const HTTP_OF_CODE: Readonly<Record<number, number>> = Object.freeze({
  [Code.SignInAgain]: 401,
  [Code.Forbidden]: 403,
  [Code.NotFound]: 404,
  [Code.TooMany]: 429,
  [Code.Busy]: 503,
});

export function httpOfCode(code: number): number {
  return HTTP_OF_CODE[code] ?? 200;
}

export function success(members: JsonRecord = {}): Reply {
  return { body: { code: '0', message: 'Success', ...members } };
}

export function refusal(code: number, message: string, members: JsonRecord = {}): Reply {
  return { http: httpOfCode(code), body: { code, message, ...members } };
}

/** Refuses a record that can't be accepted as it is. */
export function refuse(message: string, members: JsonRecord = {}): Reply {
  return refusal(Code.Refused, message, members);
}

export function fieldRefusal(field: string, error: string): Reply {
  return refusal(Code.Fields, error, { errorList: [{ field, errors: [error] }] });
}

export const NOT_FOUND_TEXT = 'No data found';
export const notFound = (): Reply => refuse(NOT_FOUND_TEXT);

export interface PageInfo {
  readonly page: number;
  readonly pageSize: number;
  readonly totalRecords: number;
  readonly totalPages: number;
}

const PAGE_SIZE = 20;
const PAGE_SIZE_MAX = 10_000; // large, because reports are requested as one page

/** The page that the body of a list call asks for, and the `info` that is sent with it. */
export function pageOf<T>(rows: readonly T[], body: JsonRecord): { rows: readonly T[]; info: PageInfo } {
  const page = Math.max(1, Math.floor(Number(body.page) || 1));
  const pageSize = Math.min(PAGE_SIZE_MAX, Math.max(1, Math.floor(Number(body.pageSize) || PAGE_SIZE)));
  return {
    rows: rows.slice((page - 1) * pageSize, page * pageSize),
    info: { page, pageSize, totalRecords: rows.length, totalPages: Math.ceil(rows.length / pageSize) },
  };
}
