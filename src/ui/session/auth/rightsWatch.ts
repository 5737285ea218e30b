// An owner takes a right away at his phone, and the cashier's screens should follow without a new sign-in. So the rights are asked for
// again now and then, and when somebody comes back to the till.

import type { Clock, Timers } from '../../../contracts/clock.ts';
import type { AccountCalls, Rights } from '../../base/api/account.ts';
import type { SyncStatusStore } from '../../base/status/syncStatusStore.ts';
import type { PageLife } from '../life/pageLife.ts';

export interface RightsWatchDeps {
  readonly account: Pick<AccountCalls, 'getMyPermissions' | 'getAuthToken'>;
  readonly status: Pick<SyncStatusStore, 'isOnline'>;
  readonly life: Pick<PageLife, 'onReturn'>;
  readonly clock: Clock;
  readonly timers: Timers;
  /** Never called with the rights of an account that has signed out meanwhile. */
  readonly onRights: (rights: Rights) => void;
}

export interface RightsWatch {
  /** Loads the rights now, unless a request is already running. */
  ask(): Promise<void>;
  /** Returns a function that stops it. */
  open(): () => void;
}

const EVERY_MS = 60_000;
const APART_MS = 10_000; // the least time between two requests caused by a return to the window

export function createRightsWatch({ account, status, life, clock, timers, onRights }: RightsWatchDeps): RightsWatch {
  let asking = false;
  let lastAsked = -Infinity;
  let ended = false;

  async function ask(): Promise<void> {
    const token = account.getAuthToken();
    if (asking || !token || !status.isOnline()) return;
    asking = true;
    lastAsked = clock.elapsed();
    try {
      const rights = await account.getMyPermissions();
      if (rights && !ended && account.getAuthToken() === token) onRights(rights);
    } catch {
      // those known stay; the next round asks again
    } finally {
      asking = false;
    }
  }

  function open(): () => void {
    ended = false;
    let timer = timers.setTimeout(tick, EVERY_MS);
    function tick(): void {
      timer = timers.setTimeout(tick, EVERY_MS);
      void ask();
    }
    const endReturns = life.onReturn(() => {
      if (clock.elapsed() - lastAsked >= APART_MS) void ask();
    });
    return () => {
      ended = true;
      timers.clearTimeout(timer);
      endReturns();
    };
  }

  return Object.freeze<RightsWatch>({ ask, open });
}
