// Whether the online store takes orders, of which kinds, and for how long it rests.

import type { IntakeSettings } from '../../../rules/shop/online/intakeRecord.ts';

/** By the keys of their texts; "off" ends a pause. */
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

/** The rest of the settings goes along, since the server takes what is missing as switched off. */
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

/** What is saved, or null: a store that takes no kind of order is a closed store, and is closed by its own switch. */
export function validateOrderIntake(intake: OnlineOrderIntakeSettings): OnlineOrderIntakeSettings | null {
  const { allowPickup, allowDineIn, allowDelivery } = intake;
  if (!allowPickup && !allowDineIn && !allowDelivery) return null;
  return { ...intake, pauseMessage: intake.pauseMessage.trim().slice(0, MESSAGE_LENGTH) };
}

export interface OrderServer extends Pick<IntakeSettings, 'published' | 'setUp' | 'serverReady'> {
  /** Null while nobody knows. */
  readonly takeOrders: boolean | null;
}

/** The shop has done its part. */
export const isOrderServerNotReady = ({ setUp, takeOrders, published, serverReady }: OrderServer): boolean =>
  serverReady === false && takeOrders === true && published !== false && setUp !== true;
