// The server's settings for how the online store takes orders.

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
    /** How long an order waits to be accepted. 0: without a limit; null when unknown. */
    acceptMinutes: typeof settings.acceptMinutes === 'number' ? settings.acceptMinutes : null,
    setUp,
    published: flagOrNull(settings.published),
    serverReady: flagOrNull(settings.serverReady),
  };
}
export type IntakeSettings = ReturnType<typeof readIntakeSettings>;
