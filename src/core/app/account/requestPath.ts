// Every API request of the pages passes here on its way to the router. The requests show when the cashier is at work, and what
// was saved online is stored in this till's own tables before the screen reads them again.

import type { Clock } from '../../../contracts/clock.ts';
import { type DesktopRequest, RESULT_UNKNOWN_CODE, type RouterReply } from '../../../contracts/requests.ts';
import { pathOf } from '../../../rules/routes/matchRoute.ts';
import { isRead, routeOf } from '../../../rules/routes/routeTable.ts';
import { isRecord, type JsonRecord } from '../../../rules/values.ts';
import type { TakenWrite } from '../../sync/echoes/ownWrites.ts';
import type { TillActivity } from '../background/tillActivity.ts';

export interface RequestPathDeps {
  readonly router: { handle(request: DesktopRequest): Promise<RouterReply> };
  readonly activity: TillActivity;
  readonly clock: Pick<Clock, 'now'>;
  /** Brings the write into the local tables. */
  readonly echo: (write: TakenWrite) => Promise<unknown>;
  /** Called after each write, also after one that failed. */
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

export function requestClassOf(method: string, url: string): RequestClass {
  const route = routeOf(method, url);
  const kind = route?.isReport ? 'report' : isRead(method, url) ? 'screenRead' : 'write';
  return { kind, isSaleRead: route?.isForBill === true, isShiftClose: route?.handler === 'shiftClose' };
}

/** The server's own answer to a write that it has taken, null when it may have taken it; undefined when it has not. */
function takenAs(reply: RouterReply): JsonRecord | null | undefined {
  if (!reply.ok) return reply.error.code === RESULT_UNKNOWN_CODE ? null : undefined;
  const { data, meta } = reply;
  const isTaken = meta?.source === 'network' && isRecord(data) && String(data.code ?? data.responseCode) === '0';
  return isTaken ? data : undefined;
}

export function createRequestPath({ router, activity, clock, echo, onWrite, onShiftClosed }: RequestPathDeps): RequestPath {
  async function write(request: DesktopRequest, isShiftClose: boolean): Promise<RouterReply> {
    let saved = false;
    const askedAt = clock.now();
    const ended = activity.writeStarted();
    try {
      const reply = await router.handle(request);
      saved = reply.ok;
      const raw = takenAs(reply);
      if (raw !== undefined) {
        await echo({ method: request.method.toUpperCase(), path: pathOf(request.url), body: request.data, raw, askedAt });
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
