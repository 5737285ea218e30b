// Decides whether a version is too old for new bills: after a day of notice, and only while the till is online, where it can be
// updated. Offline it keeps selling, and everything but new bills is always allowed.

import { routeOf } from '../routes/routeTable.ts';
import { recordOf } from '../values.ts';
import { compareVersions, parseVersion } from './version.ts';

export interface Enforcement {
  readonly belowMinimum: boolean;
  readonly graceEndsAt: number | null;
  readonly blocksNewBills: boolean;
}

export interface EnforcementInput {
  readonly currentVersion: string;
  readonly minimumVersion: string | null;
  /** When this computer first saw that its version is too old. */
  readonly firstBelowAt: number | null;
  readonly graceHours: number | null;
  readonly nowMs: number;
  readonly online: boolean;
}

export const UPDATE_REQUIRED_CODE = 'UPDATE_REQUIRED';
export const UPDATE_REQUIRED_TEXT =
  'This version of Zelmar POS is too old for new bills while you are online. Please update: Help > Restart to update. ' +
  'Without internet you can keep billing; those bills upload after the update.';

const USUAL_GRACE_HOURS = 24;
const HOUR_MS = 3_600_000;

export function isNewBillRequest(request: unknown): boolean {
  const { method, url } = recordOf(request);
  return typeof method === 'string' && typeof url === 'string' && routeOf(method, url)?.handler === 'orderCreate';
}

/** The highest valid version; null when none is valid. */
export function highestMinimum(...versions: readonly (string | null)[]): string | null {
  const known = versions.filter((version) => parseVersion(version));
  return known.toSorted(compareVersions).at(-1) ?? null;
}

export function enforcementOf(input: EnforcementInput): Enforcement {
  const { currentVersion, minimumVersion, firstBelowAt, graceHours, nowMs, online } = input;
  if (minimumVersion === null || compareVersions(currentVersion, minimumVersion) !== -1) {
    return { belowMinimum: false, graceEndsAt: null, blocksNewBills: false };
  }
  const hours = graceHours !== null && graceHours >= 1 ? graceHours : USUAL_GRACE_HOURS;
  const graceEndsAt = firstBelowAt === null ? null : firstBelowAt + hours * HOUR_MS;
  return { belowMinimum: true, graceEndsAt, blocksNewBills: online && graceEndsAt !== null && nowMs >= graceEndsAt };
}
