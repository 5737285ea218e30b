import type { CustomerRecord, Fields } from '../../../../contracts/records.ts';
import { loyaltyEarnInfo } from '../../../../rules/shop/customers/orderLoyalty.ts';
import { numberOf, text } from '../../../../rules/values.ts';
import { useDates, useMoney, useSettings } from '../../../base/ShopProvider.tsx';
import { KeyValueList } from '../../../kit/data/KeyValueList.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { Badge } from '../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { customerNameOf } from '../customerName.ts';

export function Facts({ customer }: { readonly customer: CustomerRecord & Fields<'totalDue'> }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { formatDateTime } = useDates();
  const points = loyaltyEarnInfo(customer.loyaltyPoints, useSettings().businessSettingsOrEmpty());
  const { totalDue, createdDate } = customer;
  const typed = (value: unknown) => <span dir="auto">{text(String(value ?? '')) ?? '—'}</span>;
  const facts = [
    { label: t('columns.name'), value: <b dir="auto">{customerNameOf(customer)}</b> },
    { label: t('columns.mobile'), value: <span className="num">{text(String(customer.mobileNumber ?? '')) ?? '—'}</span> },
    { label: t('columns.email'), value: typed(customer.email) },
    { label: t('customers.address'), value: typed(customer.address) },
    points !== null && { label: t('customers.loyaltyPoints'), value: <Badge kind="success">{points}</Badge> },
    totalDue !== undefined && {
      label: t('customers.totalDue'),
      value: <Money className={numberOf(totalDue) > 0 ? 'bad' : 'rec'} amount={formatMoney(numberOf(totalDue))} />,
    },
    Boolean(createdDate) && { label: t('customers.created'), value: <span className="num">{formatDateTime(createdDate)}</span> },
  ];
  return (
    <div className="in">
      <KeyValueList facts={facts.filter((fact) => fact !== false)} />
    </div>
  );
}
