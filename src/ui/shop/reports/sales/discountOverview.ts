import { isRecord } from '../../../../rules/values.ts';
import type { ReportRow, ReportView } from '../frame/reportDesk.ts';

/** As the server numbers its views. */
export const DISCOUNT_OVERVIEW = 1;

/** The sums of all discounts; null as long as nobody has told them, as after the answer to another view. */
export const discountOverview = ({
  extraParams,
  responseExtra: { overview },
}: Pick<ReportView, 'extraParams' | 'responseExtra'>): ReportRow | null =>
  extraParams.groupBy === DISCOUNT_OVERVIEW && isRecord(overview) ? overview : null;
