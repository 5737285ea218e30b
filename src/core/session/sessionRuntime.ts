// The account side of the data worker: account keys, the open account, its PIN lock, signing in and out. The main process reaches
// it through one map of calls. At the start the last account opens again, offline too. No answer or event ever contains a login
// token, a key or the access pair.

import type { Clock } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import type { Profile } from '../../contracts/profile.ts';
import type { RouterReply } from '../../contracts/requests.ts';
import { SessionLostReason, SessionState } from '../../contracts/session.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import type { InfoReply } from '../../contracts/syncStatus.ts';
import type { Transport } from '../../contracts/transport.ts';
import { HandoverText } from '../../rules/session/handoverText.ts';
import { AuthErrorCode, AuthText, refuse } from '../../rules/session/signInTexts.ts';
import { type JsonRecord, recordOf } from '../../rules/values.ts';
import { type BasicPair, createTransport } from '../net/apiTransport.ts';
import type { HttpClient } from '../net/httpClient.ts';
import { quietLog, quietly } from '../quietly.ts';
import { RpcEvent, type RpcHandlers, RpcType } from '../rpc.ts';
import { createAccountKeyring, type KeyringFs, type RandomBytes, readLastAccount } from './accounts/accountKeyring.ts';
import { type AccountManager, AccountOpenError, createAccountManager, type OpenRefusal } from './accounts/accountManager.ts';
import type { ProblemsExport } from './handover/copyUnsent.ts';
import { createPinGuard, type PinGuard } from './pinGuard.ts';
import type { SessionCore } from './sessionCore.ts';
import { DATA_PROBLEM_EVENT, SessionEvent, SessionRpcType } from './sessionProtocol.ts';
import { type AuthGateway, createAuthGateway } from './signIn/authGateway.ts';
import type { PageCall } from './workerServices.ts';

export interface SessionRuntimeDeps<Core extends SessionCore> {
  readonly profile: Profile;
  /** The folder of the shop data. */
  readonly dataDir: string;
  /** Copied, so the caller may zero its own array. */
  readonly deviceKey: Uint8Array;
  readonly fs: KeyringFs;
  readonly randomBytes: RandomBytes;
  /** Opens an account's encrypted database and brings it up to date. */
  readonly openDriver: (file: string, key: Uint8Array) => Promise<StorageDriver>;
  readonly createCore: (account: {
    readonly driver: StorageDriver;
    readonly accountId: string;
    /** Called when a statement finds the account's database damaged. */
    readonly onDamage: () => void;
  }) => Core;
  readonly clock: Clock;
  readonly problems: ProblemsExport;
  readonly getBasicAuth?: () => BasicPair | null;
  readonly httpRequest?: HttpClient;
  readonly sleep?: (ms: number) => Promise<unknown>;
  readonly makeTransport?: (token: string | null) => Transport;
  readonly version?: string;
  /** False = an opened account's background work is not started. */
  readonly autoStart?: boolean;
  readonly emit?: (type: string, payload: unknown) => void;
  readonly log?: Log;
}

export interface SessionInfo {
  readonly signedIn: boolean;
  readonly state: SessionState | null;
  readonly accountOpen: boolean;
  /** Of the account that is open. */
  readonly accountId?: string;
  readonly pin: { readonly enabled: boolean; readonly locked: boolean };
  /** Set only when the session ended because of a sign-in on another device. */
  readonly ended?: { readonly title: string; readonly message: string; readonly action: string };
}

export type StartFreshReply =
  { readonly ok: boolean; readonly kept: number } | { readonly ok: false; readonly reason: 'NOT_CONFIRMED' | 'NOT_LOCKED' };

export interface SessionRuntime<Core extends SessionCore> {
  readonly gateway: AuthGateway;
  readonly accounts: AccountManager<Core>;
  readonly pin: PinGuard;
  /** Opens the last account again; call it once, when the handlers are in use. */
  start(): Promise<{ readonly restored: true } | { readonly restored: false; readonly reason: OpenRefusal['reason'] }>;
  request(call: PageCall): Promise<RouterReply>;
  info(): InfoReply & { readonly signedIn: boolean };
  sessionInfo(): SessionInfo;
  /** The warning to show before the app closes; `message` is null when nothing waits to upload. */
  closeCheck(): { readonly unsent: number; readonly message: string | null };
  startFresh(payload: { readonly accountId?: unknown; readonly confirmed?: unknown }): Promise<StartFreshReply>;
  shutdown(): Promise<{ readonly closed: true }>;
  /** By the name of the call. */
  handlers(): RpcHandlers;
}

const UNKNOWN_VERSION = '0.0.0';
const DAMAGED_INSIDE =
  'Part of the shop data on this computer is damaged, so some things no longer work. Keep it for now and let your bills upload, or export them in "Sync problems"; you are asked again after the next start of the app. A fresh local copy needs the internet. Bills that have not uploaded by then, and held bills, stay in the kept file only.';
const LONGEST_BACKUP_MS = 60_000; // the user is waiting for the app to close

/** Reported at the start already: the next sign-in may be hours away, and offline there is none. */
const TOLD_AT_START: ReadonlySet<string> = new Set([
  AccountOpenError.UpdateFailed,
  AccountOpenError.DbNewer,
  AccountOpenError.OpenFailed,
]);

export function createSessionRuntime<Core extends SessionCore>(deps: SessionRuntimeDeps<Core>): SessionRuntime<Core> {
  const { profile, dataDir, deviceKey, fs, randomBytes, openDriver, createCore, clock, version } = deps;
  const isWhole = profile && typeof dataDir === 'string' && fs && typeof randomBytes === 'function';
  if (!isWhole || !openDriver || !createCore || !clock) {
    throw new TypeError('createSessionRuntime: profile, dataDir, fs, randomBytes, openDriver, createCore and clock are required');
  }
  const log = quietLog(deps.log);
  const emit = (type: string, payload: unknown) => void quietly(() => deps.emit?.(type, payload));
  const getBasicAuth = () => quietly(() => deps.getBasicAuth?.()) ?? null;

  const keyring = createAccountKeyring({ fs, randomBytes, deviceKey, dataDir, log });
  const accounts = createAccountManager({
    dataDir,
    fs,
    keyring,
    openDriver,
    createCore: (account) => createCore({ ...account, onDamage: () => damageMet(account.accountId) }),
    clock,
    log,
    autoStart: deps.autoStart,
  });
  const makeTransport =
    deps.makeTransport ??
    ((token: string | null) =>
      createTransport({
        profile,
        credentials: { getToken: () => token, getBasicAuth },
        clock,
        sleep: deps.sleep,
        httpRequest: deps.httpRequest,
        unauthorizedRetryMs: 0, // a sign-in's answer is final, and a password never goes out twice
        log: (entry) => log('http', { ...entry }),
      }));
  const pin = createPinGuard({
    getKv: () => accounts.core()?.repos.kv,
    getUserId: () => accounts.core()?.session.get()?.userId,
    clock,
  });
  /** The account that was reported as locked or damaged last; only this one may be started afresh. */
  let lockedAccount: string | null = null;

  function reportLocked(accountId: string, message: string): void {
    lockedAccount = accountId;
    emit(SessionEvent.AccountLocked, { accountId, message, keptAs: keyring.keptAs(accountId) });
  }

  /** Reports the damage only once: the till sells on with what still works, and every further sale may meet the same damage. */
  function damageMet(accountId: string): void {
    if (accounts.current()?.accountId !== accountId || lockedAccount === accountId) return; // while it opens, `open()` reports it
    log('account-damaged');
    reportLocked(accountId, DAMAGED_INSIDE);
  }

  const gateway = createAuthGateway({
    profile,
    accounts,
    makeTransport,
    randomBytes,
    problems: deps.problems,
    pin,
    emit,
    log,
    onAccountLocked: reportLocked,
    clock,
    sleep: deps.sleep,
  });

  async function start() {
    const result = await accounts.restoreLast();
    if (result.ok) return { restored: true } as const;
    const { reason, message } = result;
    const last = reason === AccountOpenError.Locked ? readLastAccount(fs, dataDir) : null;
    if (last !== null) reportLocked(last, message);
    if (TOLD_AT_START.has(reason)) emit(DATA_PROBLEM_EVENT, { reason, message });
    return { restored: false, reason } as const;
  }

  async function request(call: PageCall): Promise<RouterReply> {
    if (pin.isLocked() && !gateway.allowedWhileLocked(call)) return refuse(AuthText.PIN_LOCKED, AuthErrorCode.PinLocked);
    return gateway.request(call);
  }

  function info() {
    const core = accounts.core();
    const { name, apiOrigin, pushEnabled } = profile;
    const own = { version: version ?? UNKNOWN_VERSION, profile: name, apiOrigin, pushEnabled: pushEnabled === true };
    return { ...(core ? core.services.info() : own), signedIn: core?.session.isActive() ?? false };
  }

  function sessionInfo(): SessionInfo {
    const open = accounts.current();
    const state = open?.core.session.get()?.state ?? null;
    const { elsewhereTitle: title, elsewhereMessage: message, signInAgain: action } = HandoverText;
    return {
      signedIn: state === SessionState.Active,
      state,
      accountOpen: open !== null,
      ...(open && { accountId: open.accountId }),
      pin: { enabled: pin.enabled(), locked: pin.isLocked() },
      ...(state === SessionState.Terminated && { ended: { title, message, action } }),
    };
  }

  function closeCheck() {
    const unsent = quietly(() => accounts.core()?.repos.outbox.countUnsent()) ?? 0;
    return { unsent, message: unsent > 0 ? HandoverText.closeWarning(unsent) : null };
  }

  const startFresh: SessionRuntime<Core>['startFresh'] = async ({ accountId, confirmed }) => {
    if (confirmed !== true) return { ok: false, reason: 'NOT_CONFIRMED' };
    if (lockedAccount === null || lockedAccount !== accountId) return { ok: false, reason: 'NOT_LOCKED' };
    if (accounts.current()?.accountId === lockedAccount) {
      await accounts.leave(lockedAccount);
      emit(RpcEvent.SessionLost, { reason: SessionLostReason.Unauthorized }); // the pages still show its data
    }
    const { kept, result } = keyring.startFresh(lockedAccount, clock.now(), { isReported: true });
    lockedAccount = null;
    const isReady = result.state === 'ready';
    if (isReady) result.key.fill(0); // the next sign-in loads its own copy
    log('account-start-fresh', { kept: kept.length });
    return { ok: isReady, kept: kept.length };
  };

  async function shutdown() {
    await accounts.close();
    keyring.dispose();
    return { closed: true } as const;
  }

  async function backupBeforeExit({ deadlineMs }: JsonRecord): Promise<object> {
    const limit = Number(deadlineMs);
    const options = limit > 0 ? { deadlineMs: Math.min(limit, LONGEST_BACKUP_MS) } : {};
    return (await accounts.core()?.backupBeforeExit?.(options)) ?? { ok: false, skipped: 'none' };
  }

  function noteActivity(): true {
    accounts.core()?.noteActivity?.();
    return true;
  }

  function kvWrite(payload: unknown) {
    noteActivity(); // the page stores the cart after each change, so the cashier is working
    return accounts.kvWrite(payload);
  }

  const { handover } = gateway;
  const handlers: RpcHandlers = Object.freeze({
    [RpcType.Request]: (payload) => request(callOf(payload)),
    [RpcType.SyncNow]: () => accounts.core()?.services.syncNow() ?? { started: false },
    [RpcType.Info]: info,
    [RpcType.KvLoad]: () => accounts.kvLoad(),
    [RpcType.KvWrite]: kvWrite,
    [RpcType.UnsentCount]: () => accounts.core()?.services.unsentCount() ?? 0,
    [RpcType.WhenIdle]: () => accounts.core()?.services.whenIdle() ?? { idle: true },
    [RpcType.Activity]: noteActivity,
    [RpcType.BackupBeforeExit]: (payload) => backupBeforeExit(fieldsOf(payload)),
    [RpcType.Shutdown]: shutdown,
    [SessionRpcType.PinStatus]: () => pin.status(),
    [SessionRpcType.PinLock]: () => pin.lock(),
    [SessionRpcType.PinUnlock]: (payload) => pin.unlock(fieldsOf(payload).pin),
    [SessionRpcType.SessionInfo]: sessionInfo,
    [SessionRpcType.StartFresh]: (payload) => startFresh(fieldsOf(payload)),
    [SessionRpcType.HandoverState]: (payload) => handover.state(fieldsOf(payload)),
    [SessionRpcType.HandoverUpload]: () => handover.upload(),
    [SessionRpcType.HandoverCancel]: () => handover.cancel(),
    [SessionRpcType.HandoverExport]: () => handover.exportDoc(),
    [SessionRpcType.HandoverDiscardPrepare]: (payload) => handover.discardPrepare(fieldsOf(payload)),
    [SessionRpcType.HandoverDiscardCommit]: (payload) => handover.discardCommit(fieldsOf(payload)),
    [SessionRpcType.CloseCheck]: closeCheck,
  } satisfies RpcHandlers);

  return Object.freeze({
    gateway,
    accounts,
    pin,
    start,
    request,
    info,
    sessionInfo,
    closeCheck,
    startFresh,
    shutdown,
    handlers: () => handlers,
  });
}

/** A payload comes over the worker's port and may be anything. */
function fieldsOf(payload: unknown): JsonRecord {
  return recordOf(payload);
}

function callOf(payload: unknown): PageCall {
  const { req, confirmed } = fieldsOf(payload);
  return { req, confirmed: confirmed === true };
}
