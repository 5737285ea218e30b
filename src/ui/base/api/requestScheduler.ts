// Decides in which order requests are sent, so that the cashier's own work goes first. Sales are sent at once. What a screen asks the
// server shares a few places. Background reads are cached for a while, give way to sales, and are no longer waited for after some time.

import type { Clock, Timers } from '../../../contracts/clock.ts';
import {
  ApiErrorType,
  type DesktopRequest,
  isAnswerLost,
  makeApiErrorShape,
  type RouterReply,
} from '../../../contracts/requests.ts';
import { RouterText } from '../../../rules/routes/routerTexts.ts';
import { type DesktopRouteEntry, isRead, routeOf } from '../../../rules/routes/routeTable.ts';
import { isRecord } from '../../../rules/values.ts';
import type { PageEvents } from '../pageEvents.ts';
import { createActiveShift, noActiveShiftReply } from './road/activeShift.ts';
import { createNetLane } from './road/netLane.ts';
import { createReceiptUploads, type ReceiptUploadState } from './road/receiptUploads.ts';
import { createReplyMemo } from './road/replyMemo.ts';
import { isAdminPath, isLocal, normalizedPath, unsentKindOf } from './road/requestKinds.ts';
import { createTimings, type RequestTiming, type TimingMark } from './road/timings.ts';

export interface SchedulerDeps {
  readonly send: (request: DesktopRequest) => Promise<RouterReply>;
  readonly clock: Clock;
  readonly timers: Timers;
  readonly events: Pick<PageEvents, 'emit' | 'answering'>;
  /** Settles when nobody types. */
  readonly inputQuiet: () => Promise<void>;
  readonly mark: TimingMark;
}

export interface RequestScheduler {
  request(request: DesktopRequest): Promise<RouterReply>;
  /** The timings of the last requests, the oldest first. */
  timings(): readonly RequestTiming[];
  /** As the last list told; null for a receipt that is uploaded or was in no list. */
  uploadStateOf(bill: string): ReceiptUploadState | null;
  /** Called when another user signs in: answers for the previous one must not be shown. */
  reset(): void;
}

interface Answer extends Pick<RequestTiming, 'kind' | 'source'> {
  readonly reply: RouterReply;
}

const TIMEBOX_MS = 6000;
const SALE_BARRIER_WAIT_MS = 3000;
const FAILED_READ_MEMO_MS = 15_000;

const refusal = (message: string, type: ApiErrorType, code: string): RouterReply =>
  Object.freeze({ ok: false, error: makeApiErrorShape(message, type, { code }) });
const NOT_ON_DESKTOP = refusal(RouterText.NOT_ON_DESKTOP, ApiErrorType.BUSINESS_ERROR, 'NOT_ON_DESKTOP');
const TIMEBOX = refusal(RouterText.NEEDS_INTERNET, ApiErrorType.NEEDS_INTERNET, 'TIMEBOX');

const isNeedsInternetReply = (reply: RouterReply) => !reply.ok && reply.error.type === ApiErrorType.NEEDS_INTERNET;

function isNotFoundReply(reply: RouterReply): boolean {
  if (!reply.ok) return reply.error.code === '404' || reply.error.status === 404;
  return isRecord(reply.data) && String(reply.data.code ?? reply.data.responseCode) === '404';
}

export function createRequestScheduler({ send, clock, timers, events, inputQuiet, mark }: SchedulerDeps): RequestScheduler {
  const { elapsed } = clock;
  const sleep = (ms: number) => new Promise<void>((done) => void timers.setTimeout(done, ms));
  const lane = createNetLane();
  const answers = createReplyMemo(elapsed);
  const failures = createReplyMemo(elapsed);
  const timings = createTimings(clock, mark);
  const activeShift = createActiveShift({ elapsed, sleep });
  const receiptUploads = createReceiptUploads((count) => events.emit('zelmar:receiptsUpload', { count }));
  const salesInFlight = new Set<Promise<unknown>>();

  /** The result of `work`, or null when it takes longer than `ms`. */
  async function within<T>(ms: number, work: Promise<T>): Promise<T | null> {
    let timer: unknown;
    const late = new Promise<null>((done) => {
      timer = timers.setTimeout(() => done(null), ms);
    });
    try {
      return await Promise.race([work, late]);
    } finally {
      timers.clearTimeout(timer);
    }
  }

  async function sell(request: DesktopRequest, handler: DesktopRouteEntry['handler']): Promise<Answer> {
    const sent = send(request);
    salesInFlight.add(sent);
    try {
      const reply = await sent;
      if (reply.ok) activeShift.noteWrite(handler);
      return { reply, kind: 'sale', source: 'ipc' };
    } finally {
      salesInFlight.delete(sent);
    }
  }

  async function askForShift(request: DesktopRequest): Promise<Answer> {
    const { reply, source } = await activeShift.ask(() => send(request));
    return { reply, kind: 'shift', source: noActiveShiftReply(reply) ? `${source}:noShift` : source };
  }

  async function readInBackground(request: DesktopRequest, key: string, memoMs: number): Promise<Answer> {
    const failed = failures.find(key, FAILED_READ_MEMO_MS);
    if (failed) return { reply: failed, kind: 'background', source: 'short' };
    const known = answers.find(key, memoMs);
    if (known) return { reply: known, kind: 'background', source: 'cache' };

    if (salesInFlight.size > 0) await within(SALE_BARRIER_WAIT_MS, Promise.allSettled(salesInFlight));
    const [answer, failure] = [answers.reader(key), failures.reader(key)];
    const sent = lane.run(true, () => send(request));
    const reply = await within(TIMEBOX_MS, sent);
    await inputQuiet();
    if (reply === null) {
      // The late answer is stored for the next caller: on a slow connection, that request would otherwise time out again, all day long.
      sent.then((late) => memoMs > 0 && late.ok && answer.keep(late)).catch(() => undefined);
      return { reply: TIMEBOX, kind: 'background', source: 'timebox' };
    }
    if (isNeedsInternetReply(reply) || isNotFoundReply(reply)) failure.keep(reply);
    else if (reply.ok) {
      failure.forget();
      if (memoMs > 0) answer.keep(reply);
    }
    return { reply, kind: 'background', source: 'ipc' };
  }

  async function ask(request: DesktopRequest, path: string, route: DesktopRouteEntry | null): Promise<Answer> {
    const tell = events.answering();
    const reply = await (isLocal(request) ? send(request) : lane.run(false, () => send(request)));
    const isTaken = reply.ok || isAnswerLost(reply.error); // or the server may have carried it out
    if (isTaken && !isRead(request.method, request.url)) forget();
    if (reply.ok) receiptUploads.note(route?.handler, reply);
    const module = isNeedsInternetReply(reply) ? route?.screen : null;
    if (module) tell('zelmar:needsInternet', { module, path });
    return { reply, kind: 'other', source: 'ipc' };
  }

  async function answerTo(request: DesktopRequest, method: string, path: string): Promise<Answer> {
    if (isAdminPath(path)) return { reply: NOT_ON_DESKTOP, kind: 'other', source: 'denied' };
    const route = routeOf(method, request.url);
    if (unsentKindOf(request) !== null) return sell(request, route?.handler);
    if (route?.handler === 'shiftCurrent') return askForShift(request);
    if (route?.servesMs === undefined || isLocal(request)) return ask(request, path, route);
    const key = `${method} ${path}?${request.params ? JSON.stringify(request.params) : ''}`;
    return readInBackground(request, key, route.servesMs);
  }

  function forget(): void {
    answers.clear();
    failures.clear();
  }

  return Object.freeze<RequestScheduler>({
    async request(request) {
      const start = elapsed();
      const [method, path] = [request.method.toUpperCase(), normalizedPath(request.url)];
      const { reply, kind, source } = await answerTo(request, method, path);
      timings.note({ method, path, ok: reply.ok, kind, source }, start);
      return reply;
    },
    timings: timings.all,
    uploadStateOf: receiptUploads.uploadStateOf,
    reset() {
      forget();
      timings.clear();
      receiptUploads.clear();
    },
  });
}
