// Screens get the same kind of error whether this computer or the server has refused, with a text that can be shown as it is.

import { type ApiErrorExtra, type ApiErrorShape, ApiErrorType, type DesktopRequest } from '../../../contracts/requests.ts';
import { offlineTextOf } from '../../../rules/routes/needsInternet.ts';
import { isWordless, RouterText, routerTextKeyOf } from '../../../rules/routes/routerTexts.ts';
import { isRecord, type JsonRecord, recordsOf } from '../../../rules/values.ts';
import { catalogText } from '../../locales/catalogText.ts';
import { desktopStrings } from '../../locales/desktop/catalog.ts';
import type { DesktopKey } from '../../locales/desktop/english.ts';
import type { TextValues } from '../../locales/fillText.ts';

export class ApiError extends Error {
  override readonly name = 'ApiError';
  readonly type: ApiErrorType;
  readonly errorList: unknown;
  /** The server's or this computer's own error code, as text. */
  readonly code: string | null;
  readonly reason: string | null;
  readonly data: unknown;
  readonly accessCode: string | null;
  readonly status: number | null;
  readonly retryable: boolean | null;

  constructor(message: string, type: ApiErrorType, extra: ApiErrorExtra = {}) {
    super(message);
    this.type = type;
    this.errorList = extra.errorList ?? null;
    this.code = extra.code == null ? null : String(extra.code);
    this.reason = extra.reason ?? null;
    this.data = extra.data ?? null;
    this.accessCode = extra.accessCode ?? null;
    this.status = extra.status ?? null;
    this.retryable = extra.retryable ?? null;
  }
}

export const DESKTOP_ONLY_TEXT = 'This screen works only inside the Zelmar POS desktop app.';

export const UNEXPECTED = 'An unexpected error occurred.';

/** A text that only the desktop edition has, in the language of the screens. */
export const desktopText = (language: string, key: DesktopKey, values?: TextValues): string =>
  catalogText(desktopStrings, language, key, values);

export function toApiError(
  shape: ApiErrorShape,
  { method, url }: Pick<DesktopRequest, 'method' | 'url'>,
  language: string,
): ApiError {
  const { type, message } = shape;
  const isOffline = type === ApiErrorType.NEEDS_INTERNET;
  const english = isOffline ? offlineTextOf(method, url, message || RouterText.NEEDS_INTERNET) : message;
  const key = routerTextKeyOf(english);
  const words = isWordless(english) ? '' : english || UNEXPECTED;
  return new ApiError(key ? desktopText(language, key) : words, type, shape);
}

/** True when no answer came, as opposed to a refusal or a cancelled request. */
export const isNetworkError = (error: unknown): boolean =>
  error instanceof ApiError && error.type === ApiErrorType.NEEDS_INTERNET;

/** True when nobody has refused the request: the server may have carried it out, and only its answer got lost. */
export const mayHaveArrived = (error: unknown): boolean =>
  isNetworkError(error) || (error instanceof ApiError && (error.status ?? 0) >= 500);

/** The type of error for each refusal code of the server, and the text when the server sends none. */
const REFUSALS: Readonly<Record<string, readonly [type: ApiErrorType, message: string]>> = Object.freeze({
  '-1': [ApiErrorType.BUSINESS_ERROR, 'Operation failed. Please try again.'],
  '58': [ApiErrorType.INVALID_LOGIN, 'Invalid login details.'],
  '101': [ApiErrorType.VALIDATION_ERROR, 'Please enter valid inputs'],
  '401': [ApiErrorType.AUTH_FAILED, 'Session expired. Please login again.'],
  '404': [ApiErrorType.NOT_FOUND, 'The requested endpoint was not found.'],
  '405': [ApiErrorType.METHOD_NOT_ALLOWED, 'Invalid request method.'],
  '1012': [ApiErrorType.AUTH_FAILED, 'Session expired. Please login again.'],
});

const fieldErrorsOf = (errorList: unknown): string =>
  recordsOf(errorList)
    .flatMap(({ errors }) => (Array.isArray(errors) ? errors : []))
    .join('\n');

/** The body of an answer that did what was asked; throws the server's refusal. */
export function checkServerEnvelope(body: unknown): JsonRecord {
  if (!isRecord(body)) throw new ApiError('Empty response from server', ApiErrorType.EMPTY_RESPONSE);
  const code = String(body.code ?? body.responseCode);
  if (code === '0') return body;
  const [type, usual] = REFUSALS[code] ?? [ApiErrorType.API_ERROR, UNEXPECTED];
  const { errorList, reason, data } = body;
  const fieldErrors = type === ApiErrorType.VALIDATION_ERROR ? fieldErrorsOf(errorList) : '';
  throw new ApiError(fieldErrors || String(body.message || usual), type, {
    code,
    reason: reason ? String(reason) : null,
    errorList,
    data,
  });
}
