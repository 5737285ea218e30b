// Every API request of the page goes through here, whether this computer or the server answers it. Returns the checked answer; throws an
// ApiError for every failure.

import { ApiErrorType, type DesktopRequest, makeApiErrorShape, type ReplyMeta } from '../../../contracts/requests.ts';
import type { NotUploaded } from '../../../contracts/syncStatus.ts';
import { RouterText } from '../../../rules/routes/routerTexts.ts';
import { isRecord, type JsonRecord, numberOf } from '../../../rules/values.ts';
import type { PageEvents } from '../pageEvents.ts';
import type { SyncStatusStore } from '../status/syncStatusStore.ts';
import { ApiError, checkServerEnvelope, DESKTOP_ONLY_TEXT, toApiError } from './apiError.ts';
import { createDesktopRoad, type DesktopRoadDeps } from './desktopRoad.ts';
import { unsentKindOf } from './road/requestKinds.ts';
import { type ApiFile, fileToSend } from './uploadFile.ts';

export interface ApiClientDeps extends DesktopRoadDeps {
  readonly status: Pick<SyncStatusStore, 'countUnsentLocally'>;
  readonly events: Pick<PageEvents, 'answering'>;
  /** The code of the language that the screens show. */
  readonly language: () => string;
}

export type ApiPath = `/${'v' | 'V'}${number}/${string}`;
export type ApiParams = Readonly<Record<string, unknown>>;
/** Asks for the server's newest state, however long that takes: for callers that change a part of a record and send back all of it. */
export const WHOLE: ApiParams = Object.freeze({ whole: true });
/** Any record, also one whose type is an interface. */
export type ApiBody = object;

export interface ApiClient {
  apiGet(path: ApiPath, params?: ApiParams): Promise<JsonRecord>;
  /** Always the server's current state, never a cached answer: for callers that change a part of a record and send back all of it. */
  apiGetNow(path: ApiPath): Promise<JsonRecord>;
  apiPost(path: ApiPath, data?: ApiBody): Promise<JsonRecord>;
  apiPut(path: ApiPath, data?: ApiBody): Promise<JsonRecord>;
  apiDelete(path: ApiPath, data?: ApiBody): Promise<JsonRecord>;
  /** `onProgress` gets 100 once the file has arrived. */
  apiUpload(path: ApiPath, file: ApiFile, onProgress?: (percent: number) => void): Promise<JsonRecord>;
  /** Sends while the page closes, without waiting for the answer. Returns false when the request could not be sent. */
  apiPostKeepalive(path: ApiPath, data?: ApiBody): boolean;
}

/** When a cached answer was received, in epoch ms. Only answers that replace those of an unreachable server have this field. */
export const KEPT_AT = 'keptAt';

const NOT_CHANGED = makeApiErrorShape(RouterText.NEEDS_INTERNET_WRITE, ApiErrorType.NEEDS_INTERNET);

export function createApiClient({ status, events, language, ...road }: ApiClientDeps): ApiClient {
  const ask = createDesktopRoad(road);

  async function sendApiRequest(request: DesktopRequest): Promise<JsonRecord> {
    const tell = events.answering();
    const reply = await ask(request);
    if (!reply.ok) throw toApiError(reply.error, request, language());
    if (reply.meta?.stripChecked === true) tell('zelmar:notUploaded', notUploadedIn(reply.meta));
    const body = checkServerEnvelope(reply.data);
    // A bill paid with points goes to the server at once, so it no longer waits to be uploaded when the answer arrives.
    const kind = reply.meta?.source === 'network' ? null : unsentKindOf(request);
    if (kind) status.countUnsentLocally(kind);
    return reply.meta?.stale === true ? { ...body, [KEPT_AT]: reply.meta.cachedAt } : body;
  }

  return Object.freeze<ApiClient>({
    apiGet: (url, params) => sendApiRequest({ method: 'GET', url, ...(params && Object.keys(params).length > 0 && { params }) }),
    async apiGetNow(url) {
      const till = road.bridge();
      if (!till) throw new ApiError(DESKTOP_ONLY_TEXT, ApiErrorType.API_ERROR);
      const request: DesktopRequest = { method: 'GET', url, params: { whole: true } };
      const reply = await till.request(request);
      const isOffline = reply.ok ? reply.meta?.stale === true : reply.error.type === ApiErrorType.NEEDS_INTERNET;
      if (isOffline) throw toApiError(NOT_CHANGED, request, language());
      if (!reply.ok) throw toApiError(reply.error, request, language());
      return checkServerEnvelope(reply.data);
    },
    apiPost: (url, data = {}) => sendApiRequest({ method: 'POST', url, data }),
    apiPut: (url, data = {}) => sendApiRequest({ method: 'PUT', url, data }),
    apiDelete: (url, data = {}) => sendApiRequest({ method: 'DELETE', url, data }),
    async apiUpload(url, file, onProgress) {
      const reply = await sendApiRequest({ method: 'POST', url, data: { file: await fileToSend(file) } });
      onProgress?.(100);
      return reply;
    },
    apiPostKeepalive(url, data = {}) {
      const till = road.bridge();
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
