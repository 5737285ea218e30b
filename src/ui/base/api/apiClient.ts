// The page's only road to the server and to what this computer keeps: one request goes in, the checked answer comes out, and whatever
// failed is thrown as an ApiError.

import type { DesktopBridge } from '../../../contracts/desktopBridge.ts';
import type { Log } from '../../../contracts/log.ts';
import { ApiErrorType, type DesktopRequest, type ReplyMeta } from '../../../contracts/requests.ts';
import type { NotUploaded } from '../../../contracts/syncStatus.ts';
import { isRecord, type JsonRecord, numberOf } from '../../../rules/values.ts';
import type { PageEvents } from '../pageEvents.ts';
import type { SyncStatusStore } from '../status/syncStatusStore.ts';
import { ApiError, checkServerEnvelope, DESKTOP_ONLY_TEXT, toApiError, UNEXPECTED } from './apiError.ts';
import type { RequestScheduler } from './requestScheduler.ts';
import { normalizedPath, unsentKindOf } from './road/requestKinds.ts';

export interface ApiClientDeps {
  /** Null outside the desktop application. */
  readonly bridge: () => Pick<DesktopBridge, 'request'> | null;
  readonly scheduler: Pick<RequestScheduler, 'request'>;
  readonly status: Pick<SyncStatusStore, 'countUnsentLocally'>;
  readonly events: Pick<PageEvents, 'emit'>;
  /** The code of the language that the screens show. */
  readonly language: () => string;
  readonly log: Log;
}

export type ApiPath = `/${'v' | 'V'}${number}/${string}`;
export type ApiParams = Readonly<Record<string, unknown>>;
/** Any record, also one whose type is an interface. */
export type ApiBody = object;

export interface ApiFile {
  readonly name: string;
  /** Its media type. */
  readonly type: string;
  arrayBuffer(): Promise<ArrayBuffer>;
}

export interface ApiClient {
  apiGet(path: ApiPath, params?: ApiParams): Promise<JsonRecord>;
  apiPost(path: ApiPath, data?: ApiBody): Promise<JsonRecord>;
  apiPut(path: ApiPath, data?: ApiBody): Promise<JsonRecord>;
  apiDelete(path: ApiPath, data?: ApiBody): Promise<JsonRecord>;
  apiUpload(path: ApiPath, file: ApiFile, fields?: Readonly<Record<string, string>>): Promise<JsonRecord>;
  /** For the moment in which the page closes: nobody waits for the answer. False when it could not be sent. */
  apiPostKeepalive(path: ApiPath, data?: ApiBody): boolean;
}

export function createApiClient({ bridge, scheduler, status, events, language, log }: ApiClientDeps): ApiClient {
  async function send(request: DesktopRequest): Promise<JsonRecord> {
    if (!bridge()) throw new ApiError(DESKTOP_ONLY_TEXT, ApiErrorType.API_ERROR);
    const reply = await scheduler.request(request).catch((error: unknown) => {
      log('api.noAnswer', { method: request.method, path: normalizedPath(request.url), error: String(error) });
      throw new ApiError(UNEXPECTED, ApiErrorType.API_ERROR); // the program is on its way out, or starts again
    });
    if (!reply.ok) throw toApiError(reply.error, request.url, language());
    if (reply.meta?.stripChecked === true) events.emit('zelmar:notUploaded', notUploadedIn(reply.meta));
    const body = checkServerEnvelope(reply.data);
    // A bill paid with points goes to the server at once, and is no longer waiting when the answer is here.
    const kind = reply.meta?.source === 'network' ? null : unsentKindOf(request);
    if (kind) status.countUnsentLocally(kind);
    return body;
  }

  return Object.freeze<ApiClient>({
    apiGet: (url, params) => send({ method: 'GET', url, ...(params && Object.keys(params).length > 0 && { params }) }),
    apiPost: (url, data = {}) => send({ method: 'POST', url, data }),
    apiPut: (url, data = {}) => send({ method: 'PUT', url, data }),
    apiDelete: (url, data = {}) => send({ method: 'DELETE', url, data }),
    async apiUpload(url, file, fields) {
      const bytes = await file.arrayBuffer();
      const sent = { name: file.name || 'upload', type: file.type || 'application/octet-stream', bytes };
      return send({ method: 'POST', url, data: { file: sent, ...(fields && { fields }) } });
    },
    apiPostKeepalive(url, data = {}) {
      const till = bridge();
      if (!till) return false;
      till.request({ method: 'POST', url, data }).catch(() => undefined); // the page is gone by then
      return true;
    },
  });
}

function notUploadedIn({ notUploaded }: ReplyMeta): NotUploaded | null {
  if (!isRecord(notUploaded)) return null;
  const { bills, amount, refunds, refundAmount, oldestAt } = notUploaded;
  return {
    bills: numberOf(bills),
    amount: numberOf(amount),
    refunds: numberOf(refunds),
    refundAmount: numberOf(refundAmount),
    oldestAt: oldestAt == null ? null : numberOf(oldestAt),
  };
}
