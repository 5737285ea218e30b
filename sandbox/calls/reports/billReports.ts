// A report over bills, as rows or as a file: for this business, for another one of the same owner, or for all of them together.

import { roundMoney } from '../../../src/rules/rounding.ts';
import { CURRENCY_SETTING, DECIMAL_PLACES_SETTING } from '../../../src/rules/shop/moneyDecimals.ts';
import { isRecord, type JsonRecord, numberOf, recordOf } from '../../../src/rules/values.ts';
import type { Cloud } from '../../state/cloud.ts';
import type { Business } from '../../state/records.ts';
import { idOf, sum, textOf } from '../../values.ts';
import { businessesOf } from '../account/signIn.ts';
import type { Call, Endpoint, Reply } from '../endpoint.ts';
import { pageOf, refuse, success } from '../replies.ts';
import { billsByDay, type DatedBill } from './billsByDay.ts';
import { needsOf } from './needs.ts';
import { reportFile } from './reportFile.ts';

export interface Report {
  readonly rows: readonly JsonRecord[];
  readonly total: JsonRecord;
  /** Members beside the rows. */
  readonly beside?: JsonRecord;
}

/** Adds the numbers up. Texts, and the fields in `names`, are taken from the first row. */
export function added(rows: readonly JsonRecord[], names: readonly string[]): JsonRecord {
  const first = rows[0] ?? {};
  return Object.fromEntries(
    Object.entries(first).map(([field, value]) => {
      if (isRecord(value))
        return [
          field,
          added(
            rows.map((row) => recordOf(row[field])),
            names,
          ),
        ];
      if (names.includes(field) || typeof value !== 'number') return [field, value];
      return [field, roundMoney(sum(rows.map((row) => numberOf(row[field]))), 3)];
    }),
  );
}

const MOST_ROWS = 10_000;

/** The currency of the amounts, which differs between an owner's businesses. */
const currencyOf = ({ settings }: Business): JsonRecord => ({
  currencySymbol: settings[CURRENCY_SETTING],
  decimalPlaces: settings[DECIMAL_PLACES_SETTING],
});

export type MakeReport = (business: Business, bills: readonly DatedBill[], call: Call) => Report;

/**
 * `rowNames`: the fields that identify a row. Rows of several businesses with the same values there are added up. `finish`
 * calculates the values that can't be added up, in every row and total.
 */
export const billReports =
  (cloud: Cloud) =>
  (
    name: string,
    rowNames: readonly string[],
    make: MakeReport,
    finish: (row: JsonRecord) => JsonRecord = (row) => row,
  ): Endpoint[] => {
    const pattern = `/v1/Report/${name}`;
    const of = (business: Business, call: Call) =>
      make(business, billsByDay(cloud, business, textOf(call.body.fromDate), textOf(call.body.toDate)), call);

    const ofOne = (business: Business, call: Call): Reply => {
      const { rows, beside } = of(business, call);
      const page = pageOf(rows.map(finish), call.body);
      return success({ data: page.rows, info: page.info, ...currencyOf(business), ...beside });
    };
    const ofAll = (call: Call): Reply => {
      const parts = businessesOf(cloud, call.user).map((business) => ({ business, ...of(business, call) }));
      const named = parts.flatMap(({ business, rows }) => rows.map((row) => ({ ...row, businessName: business.businessName })));
      const rows = [...Map.groupBy(named, (row: JsonRecord) => rowNames.map((field) => row[field]).join('|')).values()].map(
        (same) => {
          const { businessName, ...row } = added(same, rowNames);
          return same.length === 1 ? { ...row, businessName } : { ...row, businessCount: same.length };
        },
      );
      const { rows: data, info } = pageOf(rows.map(finish), call.body);
      return success({
        data,
        info,
        ...added(
          parts.map(({ beside = {} }) => beside),
          [],
        ),
        businessFilter: { multi: true, skipped: [] },
        byBusiness: parts.map(({ business, total }) => ({
          businessId: business.businessId,
          businessName: business.businessName,
          ...currencyOf(business),
          ...finish(total),
        })),
        byBusinessTotal: finish(
          added(
            parts.map(({ total }) => total),
            [],
          ),
        ),
      });
    };

    const run = (call: Call): Reply => {
      const { businessIds } = call.body;
      if (businessIds === 'all') return ofAll(call);
      const wanted = Array.isArray(businessIds) ? idOf(businessIds[0]) : call.business.businessId;
      const business = businessesOf(cloud, call.user).find(({ businessId }) => businessId === wanted);
      return business ? ofOne(business, call) : refuse('This business is not open to you.');
    };
    return withFile(pattern, run);
  };

/** A report and its "/Download". */
export const withFile = (pattern: string, run: (call: Call) => Reply): Endpoint[] => [
  { method: 'POST', pattern, needs: needsOf('POST', pattern), run },
  {
    method: 'POST',
    pattern: `${pattern}/Download`,
    needs: needsOf('POST', `${pattern}/Download`),
    run: (call) => reportFile(pattern, run({ ...call, body: { ...call.body, pageSize: MOST_ROWS } }), call.body),
  },
];
