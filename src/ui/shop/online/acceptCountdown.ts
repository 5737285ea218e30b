// How long a waiting order may still be accepted. The server sets the end, and the clock of a till may be minutes off: so its own time counts.

import { numberOf, utcMsOf } from '../../../rules/values.ts';
import type { OnlineOrder } from './orderLists.ts';

/** An order, and when this computer got it (epoch ms). */
export interface ReceivedOrder extends OnlineOrder {
  readonly _receivedAtMs?: number;
}

/** Ms by which the server is ahead; 0 when its time can't be read. */
export function clockOffsetOf(serverTimeUtc: unknown, repliedAt: number): number {
  const serverMs = utcMsOf(serverTimeUtc);
  return serverMs === 0 ? 0 : serverMs - repliedAt;
}

/** Null without a countdown. `acceptMinutes` 0: the shop takes its time. */
export function acceptSecondsLeft(
  order: ReceivedOrder,
  clockOffset: number,
  now: number,
  acceptMinutes: number | null = null,
): number | null {
  if (acceptMinutes === 0) return null;
  const expiresAt = utcMsOf(order.expiresAtUtc);
  if (expiresAt > 0) return Math.max(0, Math.floor((expiresAt - now - clockOffset) / 1000));
  if (order.secondsLeft == null || !Number.isFinite(order.secondsLeft)) return null;
  const waited = order._receivedAtMs === undefined ? 0 : (now - order._receivedAtMs) / 1000;
  return Math.max(0, Math.floor(numberOf(order.secondsLeft) - waited));
}

export const minutesSecondsText = (seconds: number): string =>
  `${Math.floor(seconds / 60)}:${String(Math.floor(seconds % 60)).padStart(2, '0')}`;
