// How the online store takes orders, as the server has it set.

import { type JsonRecord, text } from '../../values.ts';

const flagOf = (value: unknown) => (typeof value === 'boolean' ? value : null);

export function readIntakeSettings(settings: JsonRecord) {
  const [paused, setUp] = [flagOf(settings.isPaused), flagOf(settings.setUp)];
  return {
    takeOrders: flagOf(settings.takeOrders) ?? (paused === false && setUp !== false),
    allowPickup: settings.allowPickup !== false,
    allowDineIn: settings.allowDineIn !== false,
    allowDelivery: flagOf(settings.allowDelivery),
    pauseMessage: text(settings.pauseMessage) ?? '',
    paused,
    pausedUntilUtc: text(settings.pausedUntilUtc),
    /** So long an order waits to be accepted. 0: the shop takes its time; null when nobody says. */
    acceptMinutes: typeof settings.acceptMinutes === 'number' ? settings.acceptMinutes : null,
    setUp,
    published: flagOf(settings.published),
    serverReady: flagOf(settings.serverReady),
  };
}
export type IntakeSettings = ReturnType<typeof readIntakeSettings>;
