// The main process's copy of what the pages store for the open account, so that a page that starts gets it at once, whatever the
// data worker is doing. The worker stores every change as well; when a worker dies, the next one gets from here what may have
// been lost. Held bills are among these values, so one account's copy must never be written into another's.

import type { TimerHandle, Timers } from '../../contracts/clock.ts';
import type { StorageDelta, StorageSnapshot } from '../../contracts/pageStorage.ts';
import { type RpcClient, RpcType } from '../../core/rpc.ts';
import { SessionRpcType } from '../../core/session/sessionProtocol.ts';
import { ofDeviceKeys } from '../../rules/session/deviceKeys.ts';
import { isRecord, parseRecord } from '../../rules/values.ts';
import { applyDelta } from '../pageStorage.ts';
import { waitForIdle } from '../waitForIdle.ts';

type Call = RpcClient['call'];

export interface AccountStorageDeps {
  /** While a worker is being replaced, calls wait for the next one. */
  readonly call: Call;
  /** True when no worker will start any more. */
  readonly isGivenUp: () => boolean;
  readonly timers: Timers;
}

export interface AccountStorage {
  snapshot(): StorageSnapshot;
  /** The values for a page that takes them over in place of its own. */
  forPage(): StorageSnapshot;
  /** Applies a page's changes, which have been checked already. */
  write(delta: StorageDelta): void;
  /** Called at the start of the program; a failure goes to the caller. */
  load(): Promise<void>;
  /** Called when another account's database was opened. */
  accountOpened(): void;
  /** Called before a page learns of its new account: waits until that account's values are loaded, but not for long. */
  accountLoaded(): Promise<void>;
  /** True when a write was refused, by a full disk for example, so that its values are only here. */
  isAhead(): boolean;
  /**
   * Gives a new worker what the last one may not have stored. Settles when the values are sent; `stored` settles with the
   * worker's answer.
   */
  restore(worker: Pick<RpcClient, 'call'>): Promise<{ readonly stored: Promise<unknown> }>;
}

/** The load of an account that has just been opened. */
interface Loading {
  /** What the pages have written since; applied over the loaded values. */
  readonly writes: StorageDelta[];
  readonly ended: Promise<void>;
}

const KV_RELOAD_WAIT_MS = 3_000; // loading begins long before the sign-in's answer, so it should have ended by then
const LOAD_AGAIN_MS = 1_000;
const STORE_AGAIN_MS = 5_000;
const SESSION_INFO_MS = 5_000;

export function createAccountStorage({ call, isGivenUp, timers }: AccountStorageDeps): AccountStorage {
  let snapshot: StorageSnapshot = Object.freeze({});
  let loading: Loading | null = null; // null when the copy belongs to the open account
  let account: unknown; // the account of this copy, once the worker has told it
  let hadAccount = false; // an account was open at some time in this run
  let storeAgain: TimerHandle | null = null; // runs while some of the copy is not stored in the account
  let isPageBehind = false; // the page still shows the previous account, and stores values for that one

  const sleep = (ms: number) => new Promise<void>((resolve) => void timers.setTimeout(resolve, ms));

  async function loadAccount(writes: readonly StorageDelta[]): Promise<void> {
    const isLatest = () => loading?.writes === writes;
    while (isLatest()) {
      try {
        const loaded = textsOf(await call(RpcType.KvLoad));
        const { accountId } = await sessionOf({ call });
        if (!isLatest()) return;
        account = accountId;
        snapshot = writes.reduce(applyDelta, loaded);
        loading = null;
      } catch {
        if (isGivenUp()) return;
        await sleep(LOAD_AGAIN_MS);
      }
    }
  }

  const whole = (): StorageDelta => ({ clear: true, set: snapshot, remove: [] });

  /** Tries again to store what was refused, such as a held bill on a full disk: the next worker may never come. */
  function storeAllLater(): void {
    storeAgain ??= timers.setTimeout(async () => {
      const own = storeAgain;
      const { accountOpen, accountId } = hadAccount ? await sessionOf({ call }) : {};
      const isLost = accountOpen === false || (loading === null && accountId !== undefined && accountId !== account);
      if (storeAgain !== own) return; // another account has opened
      const isStored = isLost || (loading === null && (await storeAll()));
      if (storeAgain !== own) return;
      storeAgain = null;
      if (!isStored && !isGivenUp()) storeAllLater();
    }, STORE_AGAIN_MS);
  }

  const storeAll = () =>
    call(RpcType.KvWrite, whole()).then(
      () => true,
      () => false,
    );

  const sessionOf = async (worker: Pick<RpcClient, 'call'>) =>
    parseRecord(await worker.call(SessionRpcType.SessionInfo, {}, { timeoutMs: SESSION_INFO_MS }).catch(() => null));

  function accountOpened(): void {
    isPageBehind = hadAccount;
    hadAccount = true;
    if (storeAgain !== null) timers.clearTimeout(storeAgain); // the refused values belong to the previous account
    storeAgain = null;
    const writes: StorageDelta[] = [];
    const { promise: ended, resolve } = Promise.withResolvers<void>();
    loading = { writes, ended };
    loadAccount(writes).then(resolve);
  }

  return Object.freeze<AccountStorage>({
    snapshot: () => snapshot,

    forPage() {
      isPageBehind = false;
      return snapshot;
    },

    write(given) {
      const delta = isPageBehind ? ofDeviceKeys(given) : given;
      snapshot = applyDelta(snapshot, delta);
      loading?.writes.push(delta);
      call(RpcType.KvWrite, delta).catch(storeAllLater);
    },

    isAhead: () => storeAgain !== null,

    async load() {
      snapshot = textsOf(await call(RpcType.KvLoad));
      const { accountOpen, accountId } = await sessionOf({ call });
      hadAccount ||= accountOpen === true;
      account = accountId;
    },

    accountOpened,

    async accountLoaded() {
      const { ended } = loading ?? {};
      if (ended) await waitForIdle(() => ended, KV_RELOAD_WAIT_MS, timers);
    },

    async restore(worker) {
      const { accountOpen, accountId } = hadAccount ? await sessionOf(worker) : {};
      // The last worker died while it was opening another account, and the new worker has opened that account now.
      const isAnother = !loading && account !== undefined && accountId !== undefined && accountId !== account;
      if (isAnother) accountOpened();
      // Without an open account, the worker would keep the values for the next user who signs in, over that account's own.
      if (isAnother || accountOpen === false) return { stored: Promise.resolve() };
      const deltas = loading?.writes ?? [whole()];
      return { stored: Promise.allSettled(deltas.map((delta) => worker.call(RpcType.KvWrite, delta))) };
    },
  });
}

function textsOf(loaded: unknown): StorageSnapshot {
  if (!isRecord(loaded)) return {};
  return Object.fromEntries(Object.entries(loaded).map(([key, value]) => [key, String(value)]));
}
