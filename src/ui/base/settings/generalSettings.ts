// Currency, dates and sales options of the whole business.

import { type RoundOffMode, roundOffModeOf } from '../../../rules/shop/billing/roundOff.ts';
import { CURRENCY_SETTING, DECIMAL_PLACES_SETTING, moneyDecimalsFor } from '../../../rules/shop/moneyDecimals.ts';
import { type JsonRecord, numberOf, text } from '../../../rules/values.ts';
import { BillingLayoutKey } from './businessSettings.ts';
import { settingFlag } from './settingFlag.ts';

export interface GeneralSettings {
  /** A code such as "INR"; older versions saved a symbol. */
  readonly currencySymbol: string;
  readonly decimalPlaces: number;
  readonly dateFormat: string;
  /** Empty when every device uses its own time zone. */
  readonly timeZoneId: string;
  readonly enableDiningOption: boolean;
  readonly enableSaveOrder: boolean;
  readonly barCodeRequired: boolean;
  readonly skuCodeRequired: boolean;
  readonly enableScanBarCode: boolean;
  readonly enableUseLowStockNotification: boolean;
  /** 0 none, 1 daily, 2 weekly, 3 monthly. */
  readonly salesReportFrequency: number;
  /** Goods that have run out may still be sold. */
  readonly enableNegativeStockAlert: boolean;
  readonly roundOffMode: RoundOffMode;
}

const DEFAULT_CURRENCY = '₹';
const DEFAULT_DATE_FORMAT = 'DD/MM/YYYY';

/** False when the settings were never loaded, which would otherwise look like a business that has kept all defaults. */
export const areGeneralSettingsKnown = (settings: Readonly<JsonRecord>): boolean =>
  Object.keys(settings).some((name) => name.startsWith('GENERAL.'));

function timeZoneIdOf(value: unknown): string {
  const id = String(value ?? '').trim();
  return /^\d+$/.test(id) && Number(id) > 0 ? id : '';
}

export function generalSettingsOf(settings: Readonly<JsonRecord>, changes: Partial<GeneralSettings> = {}): GeneralSettings {
  const isOn = (name: string, fallback = false) => settingFlag(settings[`GENERAL.${name}`], fallback);
  const currencySymbol = changes.currencySymbol ?? text(settings[CURRENCY_SETTING]) ?? DEFAULT_CURRENCY;
  return {
    currencySymbol,
    decimalPlaces: moneyDecimalsFor(currencySymbol, settings[DECIMAL_PLACES_SETTING]),
    dateFormat: text(settings['GENERAL.DATEFORMAT']) ?? DEFAULT_DATE_FORMAT,
    timeZoneId: timeZoneIdOf(settings['GENERAL.TIMEZONEID']),
    enableDiningOption: isOn('ENABLEDININGOPTION'),
    enableSaveOrder: isOn('ENABLESAVEORDER', true),
    barCodeRequired: isOn('BARCODEREQUIRED'),
    skuCodeRequired: isOn('SKUCODEREQUIRED'),
    enableScanBarCode: isOn('ENABLESCANBARCODE'),
    enableUseLowStockNotification: isOn('ENABLELOWSTOCKNOTIFICATION'),
    salesReportFrequency: numberOf(settings['GENERAL.SALESREPORTFREQUENCY']),
    enableNegativeStockAlert: isOn('ENABLENEGATIVESTOCKALERT', true),
    roundOffMode: roundOffModeOf(settings['GENERAL.ROUNDOFF']),
    ...changes,
  };
}

/** The server overwrites all settings with this record, so unchanged ones are sent as they were last read. */
export function generalSettingsPayload(settings: Readonly<JsonRecord>, changes: Partial<GeneralSettings>): JsonRecord {
  const { timeZoneId, ...others } = generalSettingsOf(settings, changes);
  return {
    ...others,
    homeScreenLayoutType: numberOf(settings[BillingLayoutKey.SALES_LAYOUT]) || 1,
    enableShift: true,
    ...(timeZoneId !== '' && { timeZoneId: Number(timeZoneId) }),
  };
}
