// Decides whether this version is too old for new bills. The signed release and the cloud each name a minimum version. The grace
// period begins when this computer first sees that it is below, and runs on through restarts and days without internet.

import type { Clock } from '../../contracts/clock.ts';
import type { Log } from '../../contracts/log.ts';
import { ApiErrorType, type ErrorReply, makeApiErrorShape } from '../../contracts/requests.ts';
import {
  type Enforcement,
  enforcementOf,
  highestMinimum,
  isNewBillRequest,
  UPDATE_REQUIRED_CODE,
  UPDATE_REQUIRED_TEXT,
} from '../../rules/updates/enforcement.ts';
import type { TextStore } from './jsonFileStore.ts';
import { GRACE_HOURS_MAX, type ReleaseManifest } from './releaseManifest.ts';

export interface MinimumVersionDeps {
  readonly store: TextStore;
  readonly currentVersion: string;
  /** The grace period when the release names none. */
  readonly usualGraceHours: number | null;
  /** The minimum version in the cloud's last answer. */
  readonly apiMinimum: () => string | null;
  readonly clock: Pick<Clock, 'now'>;
  readonly log: Log;
}

export interface MinimumVersion {
  /** Stores the minimum version and the grace period of a verified release. */
  take(manifest: ReleaseManifest): void;
  /** Starts the grace period when this version has become too old, and clears it when it no longer is. */
  track(): void;
  current(): string | null;
  enforcement(online: boolean): Enforcement;
  newBillRefusal(request: unknown, online: boolean): ErrorReply | null;
}

const MinimumKey = Object.freeze({
  /** Epoch ms; empty while the version is not too old. */
  FirstBelowAt: 'auto.firstBelowAt',
  SignedMinimum: 'auto.signedMinimum',
  GraceHours: 'auto.graceHours',
});

export function createMinimumVersion(deps: MinimumVersionDeps): MinimumVersion {
  const { store, currentVersion, usualGraceHours, apiMinimum, clock, log } = deps;

  const current = () => highestMinimum(store.get(MinimumKey.SignedMinimum), apiMinimum());

  function graceHours(): number | null {
    const signed = Number(store.get(MinimumKey.GraceHours));
    return signed >= 1 && signed <= GRACE_HOURS_MAX ? signed : usualGraceHours;
  }

  function enforcement(online: boolean): Enforcement {
    return enforcementOf({
      currentVersion,
      minimumVersion: current(),
      firstBelowAt: Number(store.get(MinimumKey.FirstBelowAt)) || null,
      graceHours: graceHours(),
      nowMs: clock.now(),
      online,
    });
  }

  function track(): void {
    const { belowMinimum } = enforcement(false);
    const isTracked = Boolean(store.get(MinimumKey.FirstBelowAt));
    if (belowMinimum !== isTracked) store.set(MinimumKey.FirstBelowAt, belowMinimum ? String(clock.now()) : '');
  }

  return Object.freeze({
    take({ minimumVersion, graceHours: hours }) {
      store.set(MinimumKey.SignedMinimum, minimumVersion ?? '');
      store.set(MinimumKey.GraceHours, String(hours ?? ''));
      track();
    },
    track,
    current,
    enforcement,
    newBillRefusal(request, online) {
      if (!isNewBillRequest(request) || !enforcement(online).blocksNewBills) return null;
      log('update.blocked-new-bill', { minimum: current() });
      const error = makeApiErrorShape(UPDATE_REQUIRED_TEXT, ApiErrorType.BUSINESS_ERROR, { code: UPDATE_REQUIRED_CODE });
      return { ok: false, error };
    },
  } satisfies MinimumVersion);
}
