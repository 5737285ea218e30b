// Whether the online store takes orders, of which kinds, and for how long it rests.

import type { Fields } from '../../../contracts/records.ts';
import { text } from '../../../rules/values.ts';

export type IntakeSettings = Fields<
  'takeOrders' | 'isPaused' | 'setUp' | 'pauseMessage' | 'allowPickup' | 'allowDineIn' | 'allowDelivery'
>;

/** By the keys of their texts; "off" ends a pause. */
export const PAUSE_CHOICES = Object.freeze({
  pause30: '30m',
  pause60: '1h',
  pauseToday: 'today',
  pauseManual: 'manual',
} as const);
export type PauseFor = (typeof PAUSE_CHOICES)[keyof typeof PAUSE_CHOICES] | 'off';

export interface OnlineOrderIntakeSettings {
  readonly takeOrders: boolean;
  readonly allowPickup: boolean;
  readonly allowDineIn: boolean;
  /** Left out where the shop never set it. */
  readonly allowDelivery?: boolean;
  readonly pauseMessage: string;
}

export const MESSAGE_LENGTH = 100; // characters

/** The rest of the settings goes along, since the server takes what is missing as switched off. */
export function pauseSettingsBody(settings: IntakeSettings | null, pauseFor: PauseFor) {
  if (!settings) return { pauseFor };
  const { pauseMessage, allowPickup, allowDineIn, allowDelivery } = settings;
  return {
    isPaused: pauseFor !== 'off',
    pauseFor,
    pauseMessage: text(pauseMessage) ?? '',
    allowPickup: allowPickup !== false,
    allowDineIn: allowDineIn !== false,
    ...(typeof allowDelivery === 'boolean' && { allowDelivery }),
  };
}

export const isTakingOrders = ({ takeOrders, isPaused, setUp }: IntakeSettings): boolean =>
  typeof takeOrders === 'boolean' ? takeOrders : isPaused === false && setUp !== false;

/** What is saved, or null: a store that takes no kind of order is a closed store, and is closed by its own switch. */
export function validateOrderIntake(intake: OnlineOrderIntakeSettings): OnlineOrderIntakeSettings | null {
  const { allowPickup, allowDineIn, allowDelivery } = intake;
  if (!allowPickup && !allowDineIn && !allowDelivery) return null;
  return { ...intake, pauseMessage: intake.pauseMessage.trim().slice(0, MESSAGE_LENGTH) };
}

/** Null where nobody knows. */
export interface OrderServer {
  readonly published: boolean | null;
  readonly setUp: boolean | null;
  readonly takeOrders: boolean | null;
  readonly serverReady: boolean | null;
}

/** The shop has done its part. */
export const isOrderServerNotReady = ({ setUp, takeOrders, published, serverReady }: OrderServer): boolean =>
  serverReady === false && takeOrders === true && published !== false && setUp !== true;
