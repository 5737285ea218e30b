// Answers what the main process asks of one open account. The main process has checked a page's request before it sends it here;
// it is checked once more, because requests reach the worker in other ways too: nothing gets to the router or to an action that
// loses data unless the worker itself accepted it.

import type { KvStore } from '../../contracts/entities.ts';
import type { OutboxStore } from '../../contracts/outbox.ts';
import type { Profile } from '../../contracts/profile.ts';
import {
  ApiErrorType,
  type DesktopRequest,
  type ErrorReply,
  makeApiErrorShape,
  type RouterReply,
} from '../../contracts/requests.ts';
import type { Session } from '../../contracts/session.ts';
import type { InfoReply } from '../../contracts/syncStatus.ts';
import {
  type AcceptedRequest,
  capabilityAllows,
  type DestructiveAction,
  refusalCodeOf,
  validateRequest,
} from '../../rules/routes/pageRequests.ts';
import { success } from '../../rules/routes/replies.ts';
import type { DesktopRouteEntry } from '../../rules/routes/routeTable.ts';
import { holdsAny } from '../../rules/session/permissions.ts';
import { isRecord } from '../../rules/values.ts';
import type { DrainReport, SyncEngine } from '../sync/drain/syncEngine.ts';
import { applyKvDelta, kvSnapshot } from './accounts/pageStorage.ts';

/** The parts of the upload engine that these services use. */
export interface ManualUploads extends Pick<SyncEngine, 'allowManualAttempt' | 'whenIdle'>, Partial<Pick<SyncEngine, 'cancel'>> {
  drain(options: { readonly urgent: boolean }): Promise<DrainReport | null | undefined>;
  /** Resolves when no drain is running. */
  settled(): Promise<void>;
}

export type ActionHandler = (request: DesktopRequest, session: Session | null) => RouterReply | Promise<RouterReply>;
/** By the name of the action. */
export type ActionHandlers = Readonly<Record<string, ActionHandler>>;

export interface WorkerServicesDeps {
  readonly router: { handle(request: DesktopRequest): Promise<RouterReply> };
  /** Without an engine, `syncNow()` uploads nothing. */
  readonly engine?: ManualUploads | null;
  readonly kv: KvStore;
  readonly outbox: Pick<OutboxStore, 'countUnsent'>;
  readonly getSession: () => Session | null;
  readonly profile: Pick<Profile, 'name' | 'apiOrigin' | 'pushEnabled'>;
  readonly version?: string;
  readonly routeTable: readonly DesktopRouteEntry[];
  readonly destructiveHandlers?: ActionHandlers;
  readonly desktopHandlers?: ActionHandlers;
  readonly transaction?: <T>(fn: () => T) => T;
  readonly isPushEnabled?: () => boolean;
}

export interface PageCall {
  readonly req: unknown;
  /** True only after the user said "Continue" in a native box. */
  readonly confirmed?: boolean;
}

export interface SyncNowReply {
  readonly started: boolean;
  readonly result?: DrainReport['result'] | null;
}

export interface WorkerServices {
  request(call: PageCall): Promise<RouterReply>;
  syncNow(): Promise<SyncNowReply>;
  info(): InfoReply;
  kvLoad(): Record<string, string>;
  kvWrite(delta: unknown): { readonly touched: number };
  /** Counts the rows of the signed-in business; without a session, those of all businesses. */
  unsentCount(): number;
  /** For the end of the program or of the account: afterwards `syncNow()` starts no upload any more. */
  whenIdle(): Promise<{ readonly idle: true }>;
  readonly stopping: boolean;
}

/** The right to reprint a bill or to send it again. */
const BILL_REPRINT_CODE = 'ACCESS_BILL_REPRINT';

const UNKNOWN_VERSION = '0.0.0';

const refusal = (message: string, code: string): ErrorReply => ({
  ok: false,
  error: makeApiErrorShape(message, ApiErrorType.BUSINESS_ERROR, { code }),
});

const NOT_AVAILABLE = refusal('This action is not available yet.', 'NOT_AVAILABLE');

export const billReprintAllowed: ActionHandler = (_request, session) =>
  success({ allowed: session !== null && holdsAny(session, [BILL_REPRINT_CODE]) });

export function createWorkerServices(deps: WorkerServicesDeps): WorkerServices {
  const { router, engine, kv, outbox, getSession, profile, version = UNKNOWN_VERSION, routeTable, transaction } = deps;
  const { destructiveHandlers = {}, isPushEnabled = () => profile.pushEnabled === true } = deps;
  const desktopHandlers: ActionHandlers = { billReprintAllowed, ...deps.desktopHandlers };
  let stopping = false;

  async function runAction(handlers: ActionHandlers, action: string, request: DesktopRequest): Promise<RouterReply> {
    const handler = Object.hasOwn(handlers, action) ? handlers[action] : undefined;
    return handler ? handler(request, getSession()) : NOT_AVAILABLE;
  }

  async function runDestructive(action: DestructiveAction, { value }: AcceptedRequest, confirmed: unknown): Promise<RouterReply> {
    if (confirmed !== true) return refusal('Please confirm this action first.', 'NOT_CONFIRMED');
    const rowsBusinessId = isRecord(value.data) ? value.data.businessId : undefined;
    if (!capabilityAllows(action, getSession(), rowsBusinessId)) {
      return refusal('You do not have permission to do this.', 'NOT_ALLOWED_OFFLINE');
    }
    return runAction(destructiveHandlers, action.action, value);
  }

  async function request({ req, confirmed }: PageCall): Promise<RouterReply> {
    const checked = validateRequest(req, { routeTable });
    if (!checked.ok) return refusal('This request is not allowed.', refusalCodeOf(checked.reason));
    if (checked.destructive) return runDestructive(checked.destructive, checked, confirmed);
    if (!checked.desktop) return router.handle(checked.value);
    if (!getSession()) return refusal('Please sign in first.', 'NO_SESSION');
    return runAction(desktopHandlers, checked.desktop.action, checked.value);
  }

  return Object.freeze({
    request,
    async syncNow() {
      if (!engine || stopping) return { started: false };
      await engine.settled(); // a running drain doesn't repeat a row that was refused just before the press
      if (stopping) return { started: false };
      engine.allowManualAttempt();
      const report = await engine.drain({ urgent: true });
      return { started: true, result: report?.result ?? null };
    },
    info: () => ({ version, profile: profile.name, apiOrigin: profile.apiOrigin, pushEnabled: isPushEnabled() }),
    kvLoad: () => kvSnapshot(kv),
    kvWrite: (delta: unknown) => ({ touched: applyKvDelta(kv, delta, transaction) }),
    unsentCount() {
      const session = getSession();
      return outbox.countUnsent(session ? { businessId: session.businessId } : {});
    },
    async whenIdle() {
      stopping = true;
      await engine?.cancel?.();
      await engine?.whenIdle();
      return { idle: true as const };
    },
    get stopping() {
      return stopping;
    },
  } satisfies WorkerServices);
}
