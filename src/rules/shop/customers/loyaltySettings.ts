// The shop's settings for loyalty points: how many a sale earns, and how they may be spent. One point pays one currency unit.

import type { Fields } from '../../../contracts/records.ts';
import { text } from '../../values.ts';

export const LoyaltySettingKey = Object.freeze({
  EARN_PERCENT: 'GENERAL.LOYALTYPERCENTAGE',
  MIN_REDEEM: 'GENERAL.LOYALTYMINREDEEM',
  MAX_REDEEM_PERCENT: 'GENERAL.LOYALTYMAXREDEEMPERCENT',
  EXPIRY_MONTHS: 'GENERAL.LOYALTYEXPIRYMONTHS',
  READY: 'GENERAL.LOYALTYREDEEMREADY',
});
export type LoyaltySettingKey = (typeof LoyaltySettingKey)[keyof typeof LoyaltySettingKey];

export interface LoyaltyConfig {
  /** The percentage of a bill that is earned in points; 0 when the shop gives none. */
  readonly earnPercent: number;
  /** Points that a customer must have before he may spend any. */
  readonly minRedeem: number;
  /** The largest part of a bill, in percent, that may be paid with points. */
  readonly maxRedeemPercent: number;
  /** The server lets points expire after this many months. */
  readonly expiryMonths: number;
  readonly ready: boolean;
}

export const DEFAULT_MIN_REDEEM = 0;
export const DEFAULT_MAX_REDEEM_PERCENT = 100;

export function readLoyaltyConfig(settings: Fields<LoyaltySettingKey>): LoyaltyConfig {
  const numberAt = (key: LoyaltySettingKey, whenMissing: number) => {
    const number = settings[key] == null ? Number.NaN : Number(settings[key]);
    return Number.isFinite(number) ? number : whenMissing;
  };
  return {
    earnPercent: numberAt(LoyaltySettingKey.EARN_PERCENT, 0),
    minRedeem: numberAt(LoyaltySettingKey.MIN_REDEEM, DEFAULT_MIN_REDEEM),
    maxRedeemPercent: numberAt(LoyaltySettingKey.MAX_REDEEM_PERCENT, DEFAULT_MAX_REDEEM_PERCENT),
    expiryMonths: numberAt(LoyaltySettingKey.EXPIRY_MONTHS, 0),
    ready: String(settings[LoyaltySettingKey.READY] ?? '1') === '1',
  };
}

export const isLoyaltyOn = (settings: Fields<LoyaltySettingKey>): boolean => readLoyaltyConfig(settings).earnPercent > 0;

const PLAIN_NUMBER = /^\d+(\.\d{1,2})?$/;

/** The key of the text that explains the error; null when the value may be saved. */
export const checkMinRedeemText = (typed: string) =>
  text(typed) === null || PLAIN_NUMBER.test(typed.trim()) ? null : 'settings.loyaltyMinRedeemInvalid';

export function checkMaxRedeemText(typed: string) {
  const percent = text(typed);
  if (percent === null) return null;
  if (!PLAIN_NUMBER.test(percent)) return 'settings.loyaltyMaxRedeemInvalid';
  return Number(percent) >= 1 && Number(percent) <= 100 ? null : 'settings.loyaltyMaxRedeemRange';
}

export function checkEarnPercentText(typed: string) {
  const percent = text(typed);
  if (percent === null) return null;
  if (!/^\d+(\.\d+)?$/.test(percent)) return 'settings.loyaltyPercentInvalid';
  if (!PLAIN_NUMBER.test(percent)) return 'settings.loyaltyPercentDecimals';
  return Number(percent) <= 100 ? null : 'settings.loyaltyPercentRange';
}
