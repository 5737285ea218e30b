// The countries that the sign-in page and the customer form offer.

export interface Country {
  readonly countryId: number;
  readonly name: string;
  readonly phoneCode: string;
  readonly currencyCode: string;
  readonly currencyName: string;
}

const rows: readonly (readonly [string, string, string, string])[] = [
  ['India', '91', 'INR', 'Indian Rupee'],
  ['Bahrain', '973', 'BHD', 'Bahraini Dinar'],
  ['Bangladesh', '880', 'BDT', 'Bangladeshi Taka'],
  ['Brazil', '55', 'BRL', 'Brazilian Real'],
  ['China', '86', 'CNY', 'Chinese Yuan'],
  ['France', '33', 'EUR', 'Euro'],
  ['Indonesia', '62', 'IDR', 'Indonesian Rupiah'],
  ['Kenya', '254', 'KES', 'Kenyan Shilling'],
  ['Kuwait', '965', 'KWD', 'Kuwaiti Dinar'],
  ['Malaysia', '60', 'MYR', 'Malaysian Ringgit'],
  ['Mexico', '52', 'MXN', 'Mexican Peso'],
  ['Nepal', '977', 'NPR', 'Nepalese Rupee'],
  ['Oman', '968', 'OMR', 'Omani Rial'],
  ['Philippines', '63', 'PHP', 'Philippine Peso'],
  ['Portugal', '351', 'EUR', 'Euro'],
  ['Qatar', '974', 'QAR', 'Qatari Riyal'],
  ['Saudi Arabia', '966', 'SAR', 'Saudi Riyal'],
  ['Singapore', '65', 'SGD', 'Singapore Dollar'],
  ['South Africa', '27', 'ZAR', 'South African Rand'],
  ['Spain', '34', 'EUR', 'Euro'],
  ['Sri Lanka', '94', 'LKR', 'Sri Lankan Rupee'],
  ['United Arab Emirates', '971', 'AED', 'UAE Dirham'],
  ['United Kingdom', '44', 'GBP', 'Pound Sterling'],
  ['United States', '1', 'USD', 'US Dollar'],
];

export const COUNTRIES: readonly Country[] = rows.map(([name, phoneCode, currencyCode, currencyName], index) => ({
  countryId: index + 1,
  name,
  phoneCode,
  currencyCode,
  currencyName,
}));
