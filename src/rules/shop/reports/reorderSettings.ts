// What the reorder list reckons with, all in days. The settings dialog and the server refuse the same.

import { type JsonRecord, recordOf } from '../../values.ts';

export interface ReorderSettings {
  /** Until ordered goods are there. */
  readonly leadDays: number;
  /** That the goods shall last. */
  readonly coverDays: number;
  readonly safetyDays: number;
  /** Past days whose sales are looked at. */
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
  const days = Number(record[name]); // an emptied field is 0, a missing one is no number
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
