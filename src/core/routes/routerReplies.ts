// The refusals that the router itself makes. A page treats them as it treats the server's own errors.

import {
  ApiErrorType,
  DesktopErrorCode,
  type ErrorReply,
  makeApiErrorShape,
  type OkReply,
  type RouterReply,
} from '../../contracts/requests.ts';
import { type ApiAnswer, NetworkError } from '../../contracts/transport.ts';
import { businessError, success } from '../../rules/routes/replies.ts';
import { RouterText } from '../../rules/routes/routerTexts.ts';
import { DISK_FULL_CODE, DiskText, isDiskFullError } from '../storage/diskMonitor.ts';

export const UPLOAD_TOO_LARGE_TEXT = 'File is too large (max 10 MB).';

const refusal = (...shape: Parameters<typeof makeApiErrorShape>): ErrorReply => ({
  ok: false,
  error: makeApiErrorShape(...shape),
});

export const badRequest = (): ErrorReply =>
  refusal(RouterText.BAD_REQUEST, ApiErrorType.API_ERROR, { code: DesktopErrorCode.NOT_ALLOWED_OFFLINE });

export const reauth = (message: string = RouterText.REAUTH_REQUIRED): ErrorReply =>
  refusal(message, ApiErrorType.REAUTH_REQUIRED, { code: DesktopErrorCode.REAUTH_REQUIRED, status: 401 });

/** `reason` is the online module whose feature was refused. */
export const needsInternet = (message: string = RouterText.NEEDS_INTERNET, reason?: string | null): ErrorReply =>
  refusal(message, ApiErrorType.NEEDS_INTERNET, {
    code: DesktopErrorCode.NEEDS_INTERNET,
    retryable: true,
    ...(reason ? { reason } : {}),
  });

const CLOCK_CODES: readonly string[] = ['CERT_NOT_YET_VALID', 'CERT_HAS_EXPIRED'];

/** The text for an answer whose certificate was not trusted, by the error code of the check. */
export const mistrustText = (errorCode: string | null): string =>
  CLOCK_CODES.includes(errorCode ?? '') ? RouterText.CHECK_CLOCK : RouterText.NOT_TRUSTED;

export const noAnswer = ({ networkError, errorCode = null }: Pick<ApiAnswer, 'networkError' | 'errorCode'>): ErrorReply =>
  needsInternet(networkError === NetworkError.Untrusted ? mistrustText(errorCode) : undefined);

export const denied = (): ErrorReply =>
  refusal(RouterText.FORBIDDEN, ApiErrorType.FORBIDDEN, { code: -1, reason: 'desktop-not-available', status: 403 });

export const forbidden = (accessCode: string | null): ErrorReply =>
  refusal(RouterText.FORBIDDEN, ApiErrorType.FORBIDDEN, { code: -1, reason: 'permission', accessCode, status: 403 });

export const notAdmin = (): OkReply => success({ data: { isAdmin: false } });

export const uploadTooLarge = (): OkReply => businessError(UPLOAD_TOO_LARGE_TEXT);

/** For a handler that threw. Nothing was saved: its transaction was rolled back. */
export const localFailure = (error: unknown): RouterReply =>
  isDiskFullError(error)
    ? refusal(DiskText.full, ApiErrorType.BUSINESS_ERROR, { code: DISK_FULL_CODE })
    : refusal(RouterText.LOCAL_FAILED, ApiErrorType.API_ERROR, { code: 'LOCAL_ERROR' });
