import type { CashDifference } from '../../../rules/shop/shifts/shiftTakings.ts';
import type { Translate } from '../../locales/translate.ts';

/** "Short by ₹50.00" */
export function differenceText({ kind, amount }: CashDifference, t: Translate, money: (amount: number) => string): string {
  if (kind === 'exact') return t('shift.exact');
  return t(kind === 'short' ? 'shift.shortBy' : 'shift.overBy', { amount: money(amount) });
}
