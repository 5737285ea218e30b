// How the online store takes orders, as the server has it set.

import { flagOrNull, type JsonRecord, text, trimmedTextOf } from '../../values.ts';

export function readIntakeSettings(settings: JsonRecord) {
  const [paused, setUp] = [flagOrNull(settings.isPaused), flagOrNull(settings.setUp)];
  return {
    takeOrders: flagOrNull(settings.takeOrders) ?? (paused === false && setUp !== false),
    allowPickup: settings.allowPickup !== false,
    allowDineIn: settings.allowDineIn !== false,
    allowDelivery: flagOrNull(settings.allowDelivery),
    pauseMessage: trimmedTextOf(settings.pauseMessage),
    paused,
    pausedUntilUtc: text(settings.pausedUntilUtc),
    /** So long an order waits to be accepted. 0: the shop takes its time; null when nobody says. */
    acceptMinutes: typeof settings.acceptMinutes === 'number' ? settings.acceptMinutes : null,
    setUp,
    published: flagOrNull(settings.published),
    serverReady: flagOrNull(settings.serverReady),
  };
}
export type IntakeSettings = ReturnType<typeof readIntakeSettings>;
