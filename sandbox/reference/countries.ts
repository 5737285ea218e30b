// The countries that the sign-in page and the customer form offer.

import { TIME_ZONE_ROWS } from '../../src/rules/session/timeZones.ts';

export interface Country {
  readonly countryId: number;
  readonly name: string;
  readonly phoneCode: string;
  readonly currencyCode: string;
  readonly currencyName: string;
}

const rows: readonly (readonly [name: string, phoneCode: string, currency: string, currencyName: string, timeZone: string])[] = [
  ['India', '91', 'INR', 'Indian Rupee', 'Asia/Kolkata'],
  ['Bahrain', '973', 'BHD', 'Bahraini Dinar', 'Asia/Riyadh'],
  ['Bangladesh', '880', 'BDT', 'Bangladeshi Taka', 'Asia/Dhaka'],
  ['Brazil', '55', 'BRL', 'Brazilian Real', 'America/Sao_Paulo'],
  ['China', '86', 'CNY', 'Chinese Yuan', 'Asia/Shanghai'],
  ['France', '33', 'EUR', 'Euro', 'Europe/Paris'],
  ['Indonesia', '62', 'IDR', 'Indonesian Rupiah', 'Asia/Bangkok'],
  ['Kenya', '254', 'KES', 'Kenyan Shilling', 'Africa/Nairobi'],
  ['Kuwait', '965', 'KWD', 'Kuwaiti Dinar', 'Asia/Riyadh'],
  ['Malaysia', '60', 'MYR', 'Malaysian Ringgit', 'Asia/Singapore'],
  ['Mexico', '52', 'MXN', 'Mexican Peso', 'America/Mexico_City'],
  ['Nepal', '977', 'NPR', 'Nepalese Rupee', 'Asia/Kathmandu'],
  ['Oman', '968', 'OMR', 'Omani Rial', 'Asia/Dubai'],
  ['Philippines', '63', 'PHP', 'Philippine Peso', 'Asia/Singapore'],
  ['Portugal', '351', 'EUR', 'Euro', 'Europe/London'],
  ['Qatar', '974', 'QAR', 'Qatari Riyal', 'Asia/Riyadh'],
  ['Saudi Arabia', '966', 'SAR', 'Saudi Riyal', 'Asia/Riyadh'],
  ['Singapore', '65', 'SGD', 'Singapore Dollar', 'Asia/Singapore'],
  ['South Africa', '27', 'ZAR', 'South African Rand', 'Africa/Johannesburg'],
  ['Spain', '34', 'EUR', 'Euro', 'Europe/Paris'],
  ['Sri Lanka', '94', 'LKR', 'Sri Lankan Rupee', 'Asia/Colombo'],
  ['United Arab Emirates', '971', 'AED', 'UAE Dirham', 'Asia/Dubai'],
  ['United Kingdom', '44', 'GBP', 'Pound Sterling', 'Europe/London'],
  ['United States', '1', 'USD', 'US Dollar', 'America/New_York'],
];

export const COUNTRIES: readonly Country[] = rows.map(([name, phoneCode, currencyCode, currencyName], index) => ({
  countryId: index + 1,
  name,
  phoneCode,
  currencyCode,
  currencyName,
}));

const THREE_DECIMALS = ['BHD', 'KWD', 'OMR'];

/** The first settings of a new business in this country. */
export function settingsAtHome(phoneCode: string): Readonly<Record<string, string>> {
  const row = rows.find(([, code]) => code === phoneCode) ?? rows[0];
  const [, code = '', currency = '', , timeZone] = row ?? [];
  const [zoneId = 0, zoneName = ''] = TIME_ZONE_ROWS.find(([, , iana]) => iana === timeZone) ?? [];
  return {
    'GENERAL.COUNTRYPHONECODE': code,
    'GENERAL.CURRENCYSYMBOL': currency,
    'GENERAL.DECIMALPLACES': THREE_DECIMALS.includes(currency) ? '3' : '2',
    'GENERAL.TIMEZONEID': String(zoneId),
    'GENERAL.TIMEZONENAME': zoneName,
  };
}
