// How long a bill has been waiting. After an hour it is worth a look, after two somebody has forgotten it.

import { utcMsOf } from '../../../../../rules/values.ts';
import type { Translate } from '../../../../locales/translate.ts';

const MINUTE_MS = 60_000;
const HOUR = 60; // minutes
const DAY = 24 * HOUR;

const minutesSince = (heldAt: string, now: number) => Math.floor((now - utcMsOf(heldAt)) / MINUTE_MS);

export function relativeAgeText(t: Translate, heldAt: string, now: number): string {
  const minutes = minutesSince(heldAt, now);
  if (minutes < 1) return t('orders.justNow');
  if (minutes < HOUR) return t('orders.minAgo', { count: minutes });
  const hours = Math.floor(minutes / HOUR);
  if (minutes < DAY) return t(hours > 1 ? 'orders.hrsAgo' : 'orders.hrAgo', { count: hours });
  const days = Math.floor(minutes / DAY);
  return t(days > 1 ? 'orders.daysAgo' : 'orders.dayAgo', { count: days });
}

export function ageMark(heldAt: string, now: number): 'danger' | 'warning' | null {
  const minutes = minutesSince(heldAt, now);
  if (minutes < HOUR) return null;
  return minutes < 2 * HOUR ? 'warning' : 'danger';
}
