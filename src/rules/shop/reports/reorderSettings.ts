// The shop's settings for the reorder list, all in days. The settings dialog checks the same limits as the server.

import { type JsonRecord, recordOf } from '../../values.ts';

export interface ReorderSettings {
  /** Until ordered goods arrive. */
  readonly leadDays: number;
  /** How long the ordered goods should last. */
  readonly coverDays: number;
  readonly safetyDays: number;
  /** The past days whose sales are counted. */
  readonly windowDays: number;
}

export const REORDER_DEFAULTS: ReorderSettings = Object.freeze({ leadDays: 2, coverDays: 7, safetyDays: 2, windowDays: 28 });
export const REORDER_WINDOWS: readonly number[] = Object.freeze([14, 28, 56]);
export const REORDER_LIMITS = Object.freeze({
  leadDays: { min: 0, max: 30 },
  coverDays: { min: 1, max: 60 },
  safetyDays: { min: 0, max: 14 },
});

const daysIn = (record: JsonRecord, name: keyof ReorderSettings): number => {
  const days = Number(record[name]); // an emptied field gives 0, a missing one NaN
  return Number.isFinite(days) ? days : REORDER_DEFAULTS[name];
};

export function normalizeReorderSettings(settings: unknown): ReorderSettings {
  const record = recordOf(settings);
  return {
    leadDays: daysIn(record, 'leadDays'),
    coverDays: daysIn(record, 'coverDays'),
    safetyDays: daysIn(record, 'safetyDays'),
    windowDays: daysIn(record, 'windowDays'),
  };
}

export type ReorderFault = 'badLead' | 'badCover' | 'badSafety' | 'badWindow';

const isWithin = (days: number, { min, max }: { readonly min: number; readonly max: number }) =>
  Number.isInteger(days) && days >= min && days <= max;

/** The first fault, or null. */
export function checkReorderSettings(settings: unknown): ReorderFault | null {
  const { leadDays, coverDays, safetyDays, windowDays } = normalizeReorderSettings(settings);
  if (!isWithin(leadDays, REORDER_LIMITS.leadDays)) return 'badLead';
  if (!isWithin(coverDays, REORDER_LIMITS.coverDays)) return 'badCover';
  if (!isWithin(safetyDays, REORDER_LIMITS.safetyDays)) return 'badSafety';
  return REORDER_WINDOWS.includes(windowDays) ? null : 'badWindow';
}
