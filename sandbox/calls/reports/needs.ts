import type { Right } from '../../../src/contracts/rights.ts';
import { matchReportRule } from '../../../src/rules/shop/reports/reportRules.ts';

/** The permissions for a report or a card, from the table that tills use too. */
export function needsOf(method: string, pattern: string): readonly Right[] {
  const permission = matchReportRule(method, pattern)?.rule.permission;
  if (!permission) throw new Error(`no permission is known for ${method} ${pattern}`);
  return permission;
}
