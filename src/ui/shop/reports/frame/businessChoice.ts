// Which business a report is about. A user with several businesses may look at another one or, in some reports, at all of them. The choice is
// remembered for each report until he switches to another business.

import type { Right } from '../../../../contracts/rights.ts';
import { addDaysToKey, daysBetweenKeys } from '../../../../rules/dateKeys.ts';

export const ALL_BUSINESSES = 'all';
export const MAX_MULTI_BUSINESS_DAYS = 366;

interface FilterRule {
  readonly permission: Right;
  /** Whether the report can be about all businesses at once. */
  readonly allowsAll: boolean;
}

const several = (permission: Right): FilterRule => ({ permission, allowsAll: true });
const oneByOne = (permission: Right): FilterRule => ({ permission, allowsAll: false });

const FILTER_RULES = Object.freeze({
  dayWiseSales: several('ACCESS_REPORT_DAILY_SALES_SUMMARY'),
  salesByItem: several('ACCESS_REPORT_SALESBY_ITEM_SUMMARY'),
  salesByCategory: several('ACCESS_REPORT_SALESBY_CATEGORY_SUMMARY'),
  salesByPaymentType: several('ACCESS_REPORT_SALESBY_PAYMENTTYPE'),
  profitAndLoss: several('ACCESS_REPORT_PROFIT_AND_LOSS'),
  stockAlert: oneByOne('ACCESS_REPORT_STOCK_OUT_LOW_STOCK_ALERT'),
  outOfStock: oneByOne('ACCESS_REPORT_OUT_OF_STOCK'),
  stockHistory: oneByOne('ACCESS_REPORT_STOCK_HISTORY'),
  customerLedgerHistory: oneByOne('ACCESS_REPORT_CUSTOMER_LEDGER_HISTORY'),
});
export type BusinessFilterKey = keyof typeof FILTER_RULES;

export type BusinessChoice = typeof ALL_BUSINESSES | number | null;
/** The businesses in the form of a request; left out for the current business. */
export type BusinessIds = typeof ALL_BUSINESSES | readonly [number] | undefined;

export interface KnownBusiness {
  readonly businessId: number;
  readonly businessName: string;
}

export interface BusinessOption {
  readonly value: number;
  readonly name: string;
  readonly isCurrent: boolean;
}

export interface Businesses {
  readonly businesses: readonly KnownBusiness[];
  readonly currentId: number | null;
  readonly hasPermission: (code: Right) => boolean;
}

export interface BusinessFilterState {
  readonly visible: boolean;
  readonly allowAll: boolean;
  readonly options: readonly BusinessOption[];
  readonly choice: BusinessChoice;
  readonly businessIds: BusinessIds;
  /** True for another business, and for all of them. */
  readonly isNonCurrent: boolean;
}

export const businessFilterKey = (key: BusinessFilterKey): string => `bizFilter:user:${key}`;

/** The current one first, the others by name. */
export function businessOptions(businesses: readonly KnownBusiness[], currentId: number | null): readonly BusinessOption[] {
  const options = businesses
    .filter(({ businessId }) => Boolean(businessId))
    .map(({ businessId, businessName }) => ({
      value: businessId,
      name: businessName || String(businessId),
      isCurrent: businessId === currentId,
    }));
  return options.sort((a, b) => Number(b.isCurrent) - Number(a.isCurrent) || a.name.localeCompare(b.name));
}

/** Reads an entry such as "7|all", chosen while business 7 was the current one. Null, because outdated, when another one is current now. */
export function rememberedChoice(stored: string | null, currentId: number | null): string | null {
  const at = stored?.indexOf('|') ?? -1;
  return stored !== null && at >= 0 && stored.slice(0, at) === String(currentId) ? stored.slice(at + 1) : null;
}

export const choiceToRemember = (choice: BusinessChoice, currentId: number): string => `${currentId}|${choice ?? ''}`;

export function businessFilterOf(
  key: BusinessFilterKey | undefined,
  remembered: string | null,
  { businesses, currentId, hasPermission }: Businesses,
): BusinessFilterState {
  const rule = key && FILTER_RULES[key];
  const visible = rule !== undefined && businesses.length > 1 && hasPermission(rule.permission);
  const allowAll = rule?.allowsAll ?? false;
  const choice = visible ? resolveBusinessChoice(remembered, allowAll, businesses, currentId) : currentId;
  const businessIds = businessIdsOf(choice, currentId);
  return {
    visible,
    allowAll,
    options: businessOptions(businesses, currentId),
    choice,
    businessIds,
    isNonCurrent: businessIds !== undefined,
  };
}

export function businessIdsOf(choice: BusinessChoice, currentId: number | null): BusinessIds {
  if (choice === null || choice === currentId) return undefined;
  return choice === ALL_BUSINESSES ? choice : [choice];
}

function resolveBusinessChoice(
  remembered: string | null,
  allowAll: boolean,
  businesses: readonly KnownBusiness[],
  currentId: number | null,
): BusinessChoice {
  if (remembered === ALL_BUSINESSES) return allowAll ? remembered : currentId;
  const id = Number(remembered || Number.NaN);
  return businesses.some(({ businessId }) => businessId === id) ? id : currentId;
}

/** For all businesses at once, the server works out a year at most. */
export function isReportRangeAllowed(businessIds: BusinessIds, fromDate: string | null, toDate: string | null): boolean {
  if (businessIds !== ALL_BUSINESSES) return true;
  return fromDate !== null && toDate !== null && Math.abs(daysBetweenKeys(fromDate, toDate)) < MAX_MULTI_BUSINESS_DAYS;
}

/** The last 31 days, including today. */
export const firstReportDays = (today: string) => ({ fromDate: addDaysToKey(today, -30), toDate: today });

export const withBusinessIds = <Body extends object>(body: Body, businessIds: BusinessIds): Body =>
  businessIds === undefined ? body : { ...body, businessIds };
