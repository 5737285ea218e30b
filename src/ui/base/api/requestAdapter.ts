// For requests that a user may cancel, and for forms with a file: reading a menu from a photo takes minutes. Returns the server's answer as
// it is, also a refusal, because these screens tell refusals apart themselves.

import { ApiErrorType, type DesktopRequest } from '../../../contracts/requests.ts';
import { OnlineModule } from '../../../rules/routes/onlineModules.ts';
import { routeOf } from '../../../rules/routes/routeTable.ts';
import type { PageEvents } from '../pageEvents.ts';
import type { ApiParams, ApiPath } from './apiClient.ts';
import { ApiError, toApiError } from './apiError.ts';
import { createDesktopRoad, type DesktopRoadDeps } from './desktopRoad.ts';
import { normalizedPath } from './road/requestKinds.ts';
import { type ApiFile, fileToSend } from './uploadFile.ts';

export interface RequestAdapterDeps extends DesktopRoadDeps {
  readonly events: Pick<PageEvents, 'answering'>;
  /** The code of the language that the screens show. */
  readonly language: () => string;
}

export interface RequestOptions {
  readonly params?: ApiParams;
  /** Stops waiting for the answer; the request itself is not taken back. */
  readonly signal?: AbortSignal;
  /** Called once, when the whole file has arrived. */
  readonly onUploadProgress?: (progress: { readonly loaded: 1; readonly total: 1; readonly progress: 1 }) => void;
}

export interface AdapterReply {
  /** The server's envelope, its code unchecked. */
  readonly data: unknown;
}

export interface RequestAdapter {
  get(path: ApiPath, options?: RequestOptions): Promise<AdapterReply>;
  /** The first file of a form is sent under the name "file", together with the form's texts. */
  post(path: ApiPath, body?: object, options?: RequestOptions): Promise<AdapterReply>;
  put(path: ApiPath, body?: object, options?: RequestOptions): Promise<AdapterReply>;
  delete(path: ApiPath, options?: RequestOptions & { readonly data?: object }): Promise<AdapterReply>;
}

export class CanceledError extends Error {
  override readonly name = 'CanceledError';
  readonly code = 'ERR_CANCELED';
}

interface FormBody {
  entries(): Iterable<readonly [name: string, value: unknown]>;
}

/** The requests whose screens report the missing internet themselves: a card over them would discard the product typed so far. */
const SAYS_IT_ITSELF: OnlineModule = OnlineModule.MenuImport;

const isForm = (body: object): body is FormBody =>
  'entries' in body && 'append' in body && typeof body.entries === 'function' && typeof body.append === 'function';

const isFile = (value: unknown): value is ApiFile =>
  typeof value === 'object' && value !== null && 'arrayBuffer' in value && typeof value.arrayBuffer === 'function';

async function flattenFormData(form: FormBody): Promise<object> {
  const entries = [...form.entries()];
  const file = entries.find(([name, value]) => name === 'file' && isFile(value))?.[1];
  const fields = entries.filter(([, value]) => typeof value === 'string');
  return {
    ...(isFile(file) && { file: await fileToSend(file) }),
    ...(fields.length > 0 && { fields: Object.fromEntries(fields) }),
  };
}

/** Ignores an answer that comes after the request was cancelled. */
async function unlessCanceled<T>(answer: Promise<T>, signal: AbortSignal | undefined): Promise<T> {
  if (!signal) return answer;
  const { promise: canceled, reject } = Promise.withResolvers<never>();
  const cancel = () => reject(new CanceledError('canceled'));
  signal.addEventListener('abort', cancel, { once: true });
  return Promise.race([answer, canceled]).finally(() => signal.removeEventListener('abort', cancel));
}

export function createRequestAdapter({ events, language, ...road }: RequestAdapterDeps): RequestAdapter {
  const ask = createDesktopRoad(road);

  async function send(
    method: string,
    url: ApiPath,
    body: object | undefined,
    options: RequestOptions = {},
  ): Promise<AdapterReply> {
    const { params, signal, onUploadProgress } = options;
    const stopIfCanceled = () => {
      if (signal?.aborted) throw new CanceledError('canceled');
    };
    stopIfCanceled();
    const data = body && isForm(body) ? await flattenFormData(body) : body;
    stopIfCanceled();
    const request: DesktopRequest = { method, url, ...(params && { params }), ...(data && { data }) };
    const tell = events.answering();
    const reply = await unlessCanceled(ask(request), signal);
    if (!reply.ok) {
      const error = toApiError(reply.error, request, language());
      if (error.type !== ApiErrorType.NEEDS_INTERNET) throw error;
      const isSaid = routeOf(method, url)?.module === SAYS_IT_ITSELF;
      if (!isSaid) tell('zelmar:needsInternet', { module: 'online', path: normalizedPath(url) });
      throw method === 'GET' ? error : new ApiError(error.message, error.type, { ...reply.error, reason: 'needsInternet' });
    }
    if (method !== 'GET') onUploadProgress?.({ loaded: 1, total: 1, progress: 1 });
    return { data: reply.data ?? null };
  }

  return Object.freeze<RequestAdapter>({
    get: (path, options) => send('GET', path, undefined, options),
    post: (path, body, options) => send('POST', path, body, options),
    put: (path, body, options) => send('PUT', path, body, options),
    delete: (path, options) => send('DELETE', path, options?.data, options),
  });
}
