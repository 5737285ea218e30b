// How the online store takes orders: whether, which kinds, and when it is paused.

import type { IntakeSettings } from '../../../rules/shop/online/intakeRecord.ts';

/** The lengths of a pause, by the keys of their texts; "off" ends a pause. */
export const PAUSE_CHOICES = Object.freeze({
  pause30: '30m',
  pause60: '1h',
  pauseToday: 'today',
  pauseManual: 'manual',
} as const);
export type PauseFor = (typeof PAUSE_CHOICES)[keyof typeof PAUSE_CHOICES] | 'off';

export interface OnlineOrderIntakeSettings
  extends Pick<IntakeSettings, 'takeOrders' | 'allowPickup' | 'allowDineIn' | 'pauseMessage'> {
  readonly allowDelivery: boolean;
}

export const MESSAGE_LENGTH = 100; // characters

/** All settings are sent, since the server takes a missing one as switched off. */
export function pauseSettingsBody(settings: IntakeSettings | null, pauseFor: PauseFor) {
  if (!settings) return { pauseFor };
  const { pauseMessage, allowPickup, allowDineIn, allowDelivery } = settings;
  return {
    isPaused: pauseFor !== 'off',
    pauseFor,
    pauseMessage,
    allowPickup,
    allowDineIn,
    ...(allowDelivery !== null && { allowDelivery }),
  };
}

/** The settings to save, or null when they allow no kind of order: a store is closed by a switch of its own. */
export function validateOrderIntake(intake: OnlineOrderIntakeSettings): OnlineOrderIntakeSettings | null {
  const { allowPickup, allowDineIn, allowDelivery } = intake;
  if (!allowPickup && !allowDineIn && !allowDelivery) return null;
  return { ...intake, pauseMessage: intake.pauseMessage.trim().slice(0, MESSAGE_LENGTH) };
}

export interface OrderServer extends Pick<IntakeSettings, 'published' | 'setUp' | 'serverReady'> {
  /** Null while it is not known. */
  readonly takeOrders: boolean | null;
}

/** True when the shop has done its part, but the server is not ready for orders. */
export const isOrderServerNotReady = ({ setUp, takeOrders, published, serverReady }: OrderServer): boolean =>
  serverReady === false && takeOrders === true && published !== false && setUp !== true;
