import { type NumberedBill, OrderSource, statedOrderSource } from '../../../../rules/shop/billing/orderSource.ts';
import { onlineBillBadge } from '../../../base/bills/billSource.ts';
import { Badge } from '../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export interface SourceBadgeProps {
  /** A bill, or a row of a report that names one. */
  readonly row: NumberedBill;
  /** Where nearly every bill comes from the counter, only the others are worth a word. */
  readonly onlineOnly?: boolean;
}

export function SourceBadge({ row, onlineOnly = false }: SourceBadgeProps) {
  const { t } = useLanguage();
  const online = onlineBillBadge(row, t);
  if (online !== null) return <Badge kind="info">{online}</Badge>;
  const isCounter = !onlineOnly && statedOrderSource(row) === OrderSource.COUNTER;
  return isCounter && <Badge kind="muted">{t('orders.sourceCounter')}</Badge>;
}
