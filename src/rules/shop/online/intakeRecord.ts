// How the online store takes orders, as the server has it set.

import { type JsonRecord, text } from '../../values.ts';

/** A flag is null where the server doesn't say. */
export interface IntakeSettings {
  readonly takeOrders: boolean;
  readonly allowPickup: boolean;
  readonly allowDineIn: boolean;
  readonly allowDelivery: boolean | null;
  readonly pauseMessage: string;
  readonly paused: boolean | null;
  readonly pausedUntilUtc: string | null;
  /** So long an order waits to be accepted. 0: the shop takes its time; null when nobody says. */
  readonly acceptMinutes: number | null;
  readonly setUp: boolean | null;
  readonly published: boolean | null;
  readonly serverReady: boolean | null;
}

const flagOf = (value: unknown) => (typeof value === 'boolean' ? value : null);

export function readIntakeSettings(settings: JsonRecord): IntakeSettings {
  const [paused, setUp] = [flagOf(settings.isPaused), flagOf(settings.setUp)];
  return {
    takeOrders: flagOf(settings.takeOrders) ?? (paused === false && setUp !== false),
    allowPickup: settings.allowPickup !== false,
    allowDineIn: settings.allowDineIn !== false,
    allowDelivery: flagOf(settings.allowDelivery),
    pauseMessage: text(settings.pauseMessage) ?? '',
    paused,
    pausedUntilUtc: text(settings.pausedUntilUtc),
    acceptMinutes: typeof settings.acceptMinutes === 'number' ? settings.acceptMinutes : null,
    setUp,
    published: flagOf(settings.published),
    serverReady: flagOf(settings.serverReady),
  };
}
