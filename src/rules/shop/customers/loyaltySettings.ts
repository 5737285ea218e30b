// What the shop gives in points, and how they may be spent. One point pays one unit of the shop's money.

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
  /** Of a bill; 0 = the shop gives no points. */
  readonly earnPercent: number;
  /** Points that a customer must have before he may spend any. */
  readonly minRedeem: number;
  /** Of a bill that may be paid with points. */
  readonly maxRedeemPercent: number;
  /** The server lets points lapse after these. */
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

/** The key of the text that says what is wrong with it; null when it may be saved. */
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
