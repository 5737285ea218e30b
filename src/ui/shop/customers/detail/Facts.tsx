import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import { loyaltyEarnInfo } from '../../../../rules/shop/customers/orderLoyalty.ts';
import { useDates, useMoney, useSettings } from '../../../base/ShopProvider.tsx';
import { KeyValueList } from '../../../kit/data/KeyValueList.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { Badge } from '../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export function Facts({ customer }: { readonly customer: Customer }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { formatDateTime } = useDates();
  const points = loyaltyEarnInfo(customer.loyaltyPoints, useSettings().businessSettingsOrEmpty());
  const { totalDue, createdDate } = customer;
  const typed = (words: string | null) => <span dir="auto">{words ?? '—'}</span>;
  const facts = [
    { label: t('columns.name'), value: <b dir="auto">{customer.displayName}</b> },
    { label: t('columns.mobile'), value: <span className="num">{customer.mobileNumber || '—'}</span> },
    { label: t('columns.email'), value: typed(customer.email) },
    { label: t('customers.address'), value: typed(customer.address) },
    points !== null && { label: t('customers.loyaltyPoints'), value: <Badge kind="success">{points}</Badge> },
    totalDue !== null && {
      label: t('customers.totalDue'),
      value: <Money className={totalDue > 0 ? 'bad' : 'rec'} amount={formatMoney(totalDue)} />,
    },
    createdDate !== null && { label: t('customers.created'), value: <span className="num">{formatDateTime(createdDate)}</span> },
  ];
  return (
    <div className="in">
      <KeyValueList facts={facts.filter((fact) => fact !== false)} />
    </div>
  );
}
