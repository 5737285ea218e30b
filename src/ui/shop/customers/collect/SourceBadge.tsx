import { OrderSource } from '../../../../rules/shop/billing/orderSource.ts';
import { onlineBillBadge, type SourcedBill } from '../../../base/bills/billSource.ts';
import { Badge } from '../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export interface SourceBadgeProps {
  readonly row: SourcedBill;
  /** For lists in which nearly every bill comes from the counter: only the others get a badge. */
  readonly onlineOnly?: boolean;
}

export function SourceBadge({ row, onlineOnly = false }: SourceBadgeProps) {
  const { t } = useLanguage();
  const online = onlineBillBadge(row, t);
  if (online !== null) return <Badge kind="info">{online}</Badge>;
  const isCounter = !onlineOnly && row.orderSource === OrderSource.COUNTER;
  return isCounter && <Badge kind="muted">{t('orders.sourceCounter')}</Badge>;
}
