// What the pages keep with the open account, as the main process holds it: a page that starts gets it at once, whatever the data
// worker is doing. The worker stores every change as well; when one dies, its successor gets here what may have been on its way.
// Held bills are among these values, so one account's copy must never be written into another's.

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
  /** Waits for the next worker while one is being replaced. */
  readonly call: Call;
  /** No worker will come any more. */
  readonly isGivenUp: () => boolean;
  readonly timers: Timers;
}

export interface AccountStorage {
  snapshot(): StorageSnapshot;
  /** For a page that takes these values for its own from now on. */
  forPage(): StorageSnapshot;
  /** A checked delta of a page. */
  write(delta: StorageDelta): void;
  /** At the start of the program; its failure goes to the caller. */
  load(): Promise<void>;
  /** Another account's database is open now. */
  accountOpened(): void;
  /** Before a page hears of its new account: until the account's own values are here, or not much longer. */
  accountLoaded(): Promise<void>;
  /** A write was refused, by a full disk for example, and what it held stands only here. */
  isAhead(): boolean;
  /** Gives a new worker what the last one may not have stored. Settles when that is on its way, before the worker's answer. */
  restore(worker: Pick<RpcClient, 'call'>): Promise<{ readonly stored: Promise<unknown> }>;
}

/** The load of an account that has just been opened. */
interface Loading {
  /** What the pages have written since; goes on top of what is loaded. */
  readonly writes: StorageDelta[];
  readonly ended: Promise<void>;
}

const KV_RELOAD_WAIT_MS = 3_000; // the load begins long before the sign-in's answer, so it is here by then
const LOAD_AGAIN_MS = 1_000;
const STORE_AGAIN_MS = 5_000;
const SESSION_INFO_MS = 5_000;

export function createAccountStorage({ call, isGivenUp, timers }: AccountStorageDeps): AccountStorage {
  let snapshot: StorageSnapshot = Object.freeze({});
  let loading: Loading | null = null; // null while the copy is the open account's
  let account: unknown; // whose copy it is, once the worker has told
  let hadAccount = false; // an account was open at some time in this run
  let storeAgain: TimerHandle | null = null; // runs while the account lacks something of the copy
  let isPageBehind = false; // it still shows the account before, and what it stores is that one's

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

  /** A held bill that a full disk refused must not wait for the next worker, which comes perhaps never. */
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
    if (storeAgain !== null) timers.clearTimeout(storeAgain); // what was refused belongs to the account before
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
      // The last worker died while it opened another account, which the new one has opened now.
      const isAnother = !loading && account !== undefined && accountId !== undefined && accountId !== account;
      if (isAnother) accountOpened();
      // Without its account the worker would keep the values for whoever signs in next, over that account's own.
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
