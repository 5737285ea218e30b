// How often somebody comes. Servers name it by a code or by a word, in letters of any size.

import { numberOf, recordsOf, text } from '../../../../rules/values.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { Translate } from '../../../locales/translate.ts';
import type { ReportRow } from '../frame/reportDesk.ts';

export const VISIT_BANDS = Object.freeze([
  { value: 'Daily', labelKey: 'reports.daily' },
  { value: 'Weekly', labelKey: 'reports.weekly' },
  { value: 'Monthly', labelKey: 'reports.monthly' },
  { value: 'Occasional', labelKey: 'reports.occasional' },
  { value: 'Churned', labelKey: 'reports.churned' },
] as const satisfies readonly { value: string; labelKey: TextKey }[]);

/** Empty when neither says anything. */
const bandKey = (code: unknown, name: unknown): string => (text(code) ?? text(name) ?? '').toLowerCase();

export function bandLabel({ frequencyBandCode, frequencyBand }: ReportRow, t: Translate): string {
  const key = bandKey(frequencyBandCode, frequencyBand);
  const known = VISIT_BANDS.find(({ value }) => value.toLowerCase() === key);
  return known ? t(known.labelKey) : String(frequencyBand ?? '');
}

/** How many customers are in each, as the answer sums them up; null when it doesn't. */
export function bandCounts({ bandSummary }: ReportRow) {
  if (!Array.isArray(bandSummary)) return null;
  const summary = recordsOf(bandSummary);
  return VISIT_BANDS.map(({ value, labelKey }) => {
    const own = summary.find(({ bandCode, band }) => bandKey(bandCode, band) === value.toLowerCase());
    return { labelKey, count: numberOf(own?.customerCount) };
  });
}

export const groupByBand = (rows: readonly ReportRow[], t: Translate) =>
  [...Map.groupBy(rows, ({ frequencyBandCode, frequencyBand }) => bandKey(frequencyBandCode, frequencyBand))].map(([, of]) => ({
    name: bandLabel(of[0] ?? {}, t) || t('orders.unknown'),
    value: of.length,
  }));
