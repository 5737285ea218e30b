// Every API request of the pages comes through here on its way to the router. It keeps the picture of the cashier's work up to
// date, and brings what was saved online into this till's own tables before the screen reads them again.

import { type DesktopRequest, RESULT_UNKNOWN_CODE, type RouterReply } from '../../../contracts/requests.ts';
import { isRead, pathOf } from '../../../rules/routes/routeTable.ts';
import { isRecord, type JsonRecord } from '../../../rules/values.ts';
import type { TakenWrite } from '../../sync/echoes/ownEchoes.ts';
import type { TillActivity } from '../background/tillActivity.ts';

export interface RequestPathDeps {
  readonly router: { handle(request: DesktopRequest): Promise<RouterReply> };
  readonly activity: TillActivity;
  /** Brings the write into the local tables. */
  readonly echo: (write: TakenWrite) => Promise<unknown>;
  /** After each write, whatever became of it. */
  readonly onWrite: () => void;
  readonly onShiftClosed: () => void;
}

export interface RequestPath {
  handle(request: DesktopRequest): Promise<RouterReply>;
}

export interface RequestClass {
  readonly kind: 'write' | 'report' | 'screenRead';
  /** A read by which a bill is being built: the cashier is at work. */
  readonly isSaleRead: boolean;
  readonly isShiftClose: boolean;
}

const REPORT_READ_RE = /^\/v[13]\/(?:Dashboard|Report)\//i;
const SHIFT_CLOSE_RE = /^\/v3\/Shift\/Close$/i;
/** The stock read of a tapped item, the search, the pick of a bill or customer, and the test for an open shift. */
const SALE_READ_RE = new RegExp(
  `^/v3/(?:${[
    'Product/(?:Get|listM?|Stats|LocalName)',
    'Sales/Order/(?:Get|listP[LM]|Customer|Owners)',
    'Customer/(?:list|Get)',
    'Shift/GetActiveDetail',
    '(?:Category|Discount|OtherCharges|Modifier|PaymentType)/list',
    'list/DiningOption',
  ].join('|')})(?:/|$)`,
  'i',
);

export function requestClassOf(method: string, url: string): RequestClass {
  const path = pathOf(url);
  const kind = REPORT_READ_RE.test(path) ? 'report' : isRead(method, path) ? 'screenRead' : 'write';
  return {
    kind,
    isSaleRead: kind === 'screenRead' && SALE_READ_RE.test(path),
    isShiftClose: kind === 'write' && SHIFT_CLOSE_RE.test(path),
  };
}

/** The server's own answer to a write that it has taken, null when it may have taken it; undefined when it has not. */
function takenAs(reply: RouterReply): JsonRecord | null | undefined {
  if (!reply.ok) return reply.error.code === RESULT_UNKNOWN_CODE ? null : undefined;
  const { data, meta } = reply;
  const isTaken = meta?.source === 'network' && isRecord(data) && String(data.code ?? data.responseCode) === '0';
  return isTaken ? data : undefined;
}

export function createRequestPath({ router, activity, echo, onWrite, onShiftClosed }: RequestPathDeps): RequestPath {
  async function write(request: DesktopRequest, isShiftClose: boolean): Promise<RouterReply> {
    let saved = false;
    const ended = activity.writeStarted();
    try {
      const reply = await router.handle(request);
      saved = reply.ok;
      const raw = takenAs(reply);
      if (raw !== undefined) {
        await echo({ method: request.method.toUpperCase(), path: pathOf(request.url), body: request.data, raw });
      }
      return reply;
    } finally {
      ended();
      onWrite();
      if (saved && isShiftClose) onShiftClosed();
    }
  }

  async function readScreen(request: DesktopRequest, isSaleRead: boolean): Promise<RouterReply> {
    if (isSaleRead) activity.noteActivity();
    activity.screenReadStarted();
    try {
      return await router.handle(request);
    } finally {
      activity.screenReadEnded();
    }
  }

  return Object.freeze({
    async handle(request: DesktopRequest): Promise<RouterReply> {
      const { kind, isSaleRead, isShiftClose } = requestClassOf(request.method, request.url);
      if (kind === 'write') return write(request, isShiftClose);
      if (kind === 'screenRead') return readScreen(request, isSaleRead);
      await activity.reportLane.turn();
      return router.handle(request);
    },
  });
}
