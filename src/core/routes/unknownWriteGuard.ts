// A slow server may save a record though its answer never arrives. The page is then told that the record may have been saved, and
// before the same one is created again, it is looked up in the server's list. Nothing is ever sent a second time without the
// user.

import type { Clock } from '../../contracts/clock.ts';
import {
  ApiErrorType,
  type ErrorReply,
  makeApiErrorShape,
  RESULT_UNKNOWN_CODE,
  type RouterReply,
} from '../../contracts/requests.ts';
import type { Session } from '../../contracts/session.ts';
import { type ApiAnswer, NetworkError, Purpose, type Transport } from '../../contracts/transport.ts';
import { pathOf } from '../../rules/routes/matchRoute.ts';
import { isSetupWrite } from '../../rules/routes/needsInternet.ts';
import { OnlineModule } from '../../rules/routes/onlineModules.ts';
import { UnknownWriteText } from '../../rules/routes/routerTexts.ts';
import { isRead, routeOf } from '../../rules/routes/routeTable.ts';
import { isRecord, type JsonRecord, recordOf, text } from '../../rules/values.ts';
import { lost } from '../quietly.ts';
import { stableJson } from './replyCache.ts';

export interface UnknownWritesDeps {
  readonly transport?: Transport;
  readonly clock: Pick<Clock, 'now'> & Partial<Clock>;
  readonly settleMs?: number;
  readonly keepMs?: number;
  readonly checkTimeoutMs?: number;
}

type SignedIn = Pick<Session, 'businessId'> | null;

export interface UnknownWrites {
  /** Remembers a write that got no answer; false when its body holds nothing by which to recognise it. */
  note(method: string, path: string, body: unknown, session: SignedIn): boolean;
  /** The reply to give instead of sending the write; null when it may be sent. */
  beforeSend(method: string, path: string, body: unknown, session: SignedIn, reason?: string): Promise<RouterReply | null>;
  size(): number;
  clear(): void;
}

/** A slow server may save up to a minute after our own time limit: until this is over, a missing record may still appear. */
export const SETTLE_MS = 120_000;
/** How long a write is remembered; by then a full pull has brought the record. */
export const KEEP_MS = 30 * 60_000;
export const CHECK_TIMEOUT_MS = 15_000;
export const MAX_KEPT = 50;

const PRODUCTS = '/v3/Product/list';
const NAME_FIELDS = ['title', 'name', 'displayName', 'roleName', 'productName', 'paymentTypeName', 'chargeName'];
const CODE_FIELDS = ['barCode', 'skuCode', 'email', 'mobileNumber', 'mobile', 'mobileNo', 'phoneNumber'];
const ID_FIELDS = ['serverId', 'id', 'employeeId', 'userId', 'roleId', 'paymentTypeId', 'diningOptionid', 'diningOptionId'];
/** The only fields in which two attempts at the same stock movement differ. */
const STOCK_IGNORED = new Set(['uuid', 'updateddate', 'createddate', 'movementdate', 'stockdate', 'date']);

export interface Identity {
  readonly uuid: string | null;
  readonly name: string;
  readonly codes: Readonly<Record<string, string>>;
}

export function isTrackedWrite(method: string, path: string): boolean {
  if (isRead(method, path)) return false;
  return isSetupWrite(method, path) || routeOf(method, path)?.module === OnlineModule.Customers;
}

/** True when the server may have carried the write out although no answer came. */
export function isUnknownOutcome(answer: ApiAnswer | null | undefined): boolean {
  if (!answer) return false;
  if (answer.networkError === NetworkError.Timeout) return answer.errorCode !== 'CONNECT_TIMEOUT';
  if (answer.networkError) return answer.networkError === NetworkError.Reset;
  const { ok, httpStatus, code } = answer;
  // The answer was cut off, or isn't the server's own, which would have a code.
  const isUnreadable = !ok && code === null && httpStatus !== null && httpStatus >= 200 && httpStatus <= 299;
  return isUnreadable || httpStatus === 502 || httpStatus === 504;
}

export function normText(value: unknown): string {
  if (typeof value !== 'string' && typeof value !== 'number') return '';
  return String(value).trim().replace(/\s+/g, ' ').toLowerCase();
}

export function normCode(field: string, value: unknown): string {
  const plain = normText(value);
  return /mobile|phone/i.test(field) ? plain.replace(/\D/g, '').replace(/^0+/, '') : plain.replace(/\s/g, '');
}

export function identityOf(body: unknown): Identity {
  const record = recordOf(body);
  const codes = CODE_FIELDS.map((field) => [field, normCode(field, record[field])] as const).filter(([, code]) => code !== '');
  return {
    uuid: text(record.uuid)?.toLowerCase() ?? null,
    name: NAME_FIELDS.map((field) => normText(record[field])).find((name) => name !== '') ?? '',
    codes: Object.fromEntries(codes),
  };
}

/** Empty when the record has neither a code nor a name by which to find it in a list. */
export function identityKey({ codes, name }: Identity): string {
  const pairs = Object.keys(codes)
    .sort()
    .map((field) => `${field}=${codes[field]}`);
  return pairs.length > 0 ? pairs.join('&') : name && `name=${name}`;
}

export function stockKeyOf(body: unknown): string {
  if (!isRecord(body)) return '';
  return stableJson(
    Object.fromEntries(
      Object.entries(body).filter(([field, value]) => !STOCK_IGNORED.has(field.toLowerCase()) && value !== undefined),
    ),
  );
}

export function rowsOf(raw: unknown): unknown[] | null {
  if (!isRecord(raw)) return null;
  for (const field of ['details', 'data', 'list', 'items']) {
    const value = raw[field];
    if (Array.isArray(value)) return value;
    if (!isRecord(value)) continue;
    const inner = ['items', 'list', 'data', 'rows'].map((name) => value[name]).find(Array.isArray);
    if (inner) return inner;
  }
  return null;
}

export function findRow(rows: readonly unknown[], ident: Identity): JsonRecord | null {
  const records = rows.filter(isRecord);
  const sameUuid = ident.uuid && records.find((row) => text(row.uuid)?.toLowerCase() === ident.uuid);
  if (sameUuid) return sameUuid;
  for (const row of records) {
    const known = Object.entries(ident.codes)
      .map(([field, code]) => ({ code, there: normCode(field, row[field]) }))
      .filter(({ there }) => there !== '');
    if (known.some(({ code, there }) => code !== there)) continue;
    if (known.length > 0 || (ident.name !== '' && NAME_FIELDS.some((field) => normText(row[field]) === ident.name))) return row;
  }
  return null;
}

/** Has the shape of a successful create, so that the form closes and the record is stored here. */
export function alreadySavedReply(list: string, row: JsonRecord): RouterReply {
  const id = ID_FIELDS.map((field) => row[field]).find((value) => Number.isInteger(value) && Number(value) > 0);
  return {
    ok: true,
    data: {
      code: 0,
      message: UnknownWriteText.ALREADY_SAVED,
      details: id === undefined ? {} : { id },
      alreadySaved: true,
      ...(list === PRODUCTS && { product: row }),
    },
    meta: { source: 'network', confirmedBy: 'listCheck' },
  };
}

export function unknownReply(message: string, reason?: string | null): ErrorReply {
  const extra = { code: RESULT_UNKNOWN_CODE, retryable: false, ...(reason ? { reason } : {}) };
  return { ok: false, error: makeApiErrorShape(message, ApiErrorType.API_ERROR, extra) };
}

type Remembered = { readonly at: number } & (
  | { readonly kind: 'create'; readonly list: string; readonly ident: Identity }
  | { readonly kind: 'stock' }
);

export function createUnknownWrites(deps: UnknownWritesDeps): UnknownWrites {
  const { transport, clock, settleMs = SETTLE_MS, keepMs = KEEP_MS, checkTimeoutMs = CHECK_TIMEOUT_MS } = deps;
  const kept = new Map<string, Remembered>();
  const now = () => (clock.elapsed ? clock.elapsed() : clock.now());

  function prune(): void {
    for (const [key, entry] of kept) if (now() - entry.at >= keepMs) kept.delete(key);
    for (const key of kept.keys()) {
      if (kept.size <= MAX_KEPT) break;
      kept.delete(key);
    }
  }

  function recognise(method: string, path: string, body: unknown, session: SignedIn): { key: string; entry: Remembered } | null {
    const clean = pathOf(path).toLowerCase();
    const keyed = (identity: string) => `${session?.businessId ?? 0}|${clean}|${identity}`;
    const route = routeOf(method, path);
    const list = route?.shownIn;
    if (list) {
      const ident = identityOf(body);
      const identity = identityKey(ident);
      return identity === '' ? null : { key: keyed(identity), entry: { kind: 'create', list, ident, at: now() } };
    }
    if (route?.module !== OnlineModule.Stock || isRead(method, path)) return null;
    const movement = stockKeyOf(body);
    return movement === '' ? null : { key: keyed(movement), entry: { kind: 'stock', at: now() } };
  }

  async function readList(path: string): Promise<unknown[] | null> {
    const answer = await transport
      ?.send({ method: 'GET', path, purpose: Purpose.Online, timeoutMs: checkTimeoutMs })
      .catch(lost(null));
    if (!answer || answer.networkError || answer.httpStatus === null || answer.httpStatus < 200 || answer.httpStatus > 299)
      return null;
    const raw = recordOf(answer.raw);
    return String(raw.code ?? raw.responseCode) === '0' ? rowsOf(raw) : null;
  }

  return Object.freeze({
    note(method: string, path: string, body: unknown, session: SignedIn) {
      prune();
      const write = recognise(method, path, body, session);
      if (!write) return false;
      kept.set(write.key, { ...write.entry, at: kept.get(write.key)?.at ?? write.entry.at });
      return true;
    },

    async beforeSend(method: string, path: string, body: unknown, session: SignedIn, reason?: string) {
      if (kept.size === 0) return null;
      prune();
      const write = recognise(method, path, body, session);
      const entry = write && kept.get(write.key);
      if (!entry) return null;
      if (entry.kind === 'stock') {
        kept.delete(write.key);
        return unknownReply(UnknownWriteText.STOCK_CHECK, reason);
      }
      const rows = await readList(entry.list);
      if (!rows) return unknownReply(UnknownWriteText.STILL_CHECKING, reason);
      const row = findRow(rows, entry.ident) ?? findRow(rows, identityOf(body));
      if (!row && now() - entry.at < settleMs) return unknownReply(UnknownWriteText.STILL_CHECKING, reason);
      kept.delete(write.key);
      return row ? alreadySavedReply(entry.list, row) : null;
    },

    size: () => kept.size,
    clear: () => kept.clear(),
  });
}
