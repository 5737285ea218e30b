import type { Right } from '../../../src/contracts/rights.ts';
import { matchReportRule } from '../../../src/rules/shop/reports/reportRules.ts';

/** The codes that open a report or a card: tills know the same table. */
export function needsOf(method: string, pattern: string): readonly Right[] {
  const permission = matchReportRule(method, pattern)?.rule.permission;
  if (!permission) throw new Error(`no permission is known for ${method} ${pattern}`);
  return permission;
}
