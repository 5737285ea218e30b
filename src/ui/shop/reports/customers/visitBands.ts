// How often a customer comes. Servers send a code or a name, in upper or lower case.

import { rowsBy, textsIn } from '../../../../rules/shop/reports/reportFields.ts';
import { type JsonRecord, numberOf, recordsOf, text } from '../../../../rules/values.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { Translate } from '../../../locales/translate.ts';
import { readSpending } from './spending.ts';

export const VISIT_BANDS = Object.freeze([
  { value: 'Daily', labelKey: 'reports.daily' },
  { value: 'Weekly', labelKey: 'reports.weekly' },
  { value: 'Monthly', labelKey: 'reports.monthly' },
  { value: 'Occasional', labelKey: 'reports.occasional' },
  { value: 'Churned', labelKey: 'reports.churned' },
] as const satisfies readonly { value: string; labelKey: TextKey }[]);

/** Empty when the server sends neither. */
const bandOf = (code: unknown, name: unknown): string => (text(code) ?? text(name) ?? '').toLowerCase();

const readVisitor = (row: JsonRecord) => ({
  ...readSpending(row, 'totalSpend', 'avgSpendPerVisit'),
  ...textsIn(row, 'frequencyBand', 'lastVisitDate'),
  band: bandOf(row.frequencyBandCode, row.frequencyBand),
});
export type Visitor = ReturnType<typeof readVisitor>;

/** The number of customers in each band, from the summary in the answer; null without one. */
function bandCountsIn({ bandSummary }: JsonRecord) {
  if (!Array.isArray(bandSummary)) return null;
  const summary = recordsOf(bandSummary);
  return VISIT_BANDS.map(({ value, labelKey }) => {
    const own = summary.find(({ bandCode, band }) => bandOf(bandCode, band) === value.toLowerCase());
    return { labelKey, count: numberOf(own?.customerCount) };
  });
}

export const readVisitFrequency = (answer: JsonRecord) => ({
  ...rowsBy(readVisitor)(answer),
  bandCounts: bandCountsIn(answer),
});

export function bandLabel({ band, frequencyBand }: Pick<Visitor, 'band' | 'frequencyBand'>, t: Translate): string {
  const known = VISIT_BANDS.find(({ value }) => value.toLowerCase() === band);
  return known ? t(known.labelKey) : frequencyBand;
}

export const groupByBand = (rows: readonly Visitor[], t: Translate) =>
  [...Map.groupBy(rows, ({ band }) => band)].map(([band, of]) => ({
    name: bandLabel({ band, frequencyBand: of[0]?.frequencyBand ?? '' }, t) || t('orders.unknown'),
    value: of.length,
  }));
