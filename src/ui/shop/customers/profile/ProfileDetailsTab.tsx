import type { ReactNode } from 'react';
import { amountOwed, collectionDueState } from '../../../../rules/shop/customers/collectionsDue.ts';
import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import { roundPoints } from '../../../../rules/shop/customers/loyaltyRedeem.ts';
import { isLoyaltyOn } from '../../../../rules/shop/customers/loyaltySettings.ts';
import { formatAverageOrder } from '../../../../rules/shop/receipts/orderStats.ts';
import { useDates, useMoney, useSettings } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { type Fact, KeyValueList } from '../../../kit/data/KeyValueList.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { MoneyText } from '../../../kit/data/MoneyText.tsx';
import { StatCard } from '../../../kit/data/StatCard.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { CollectionDueBadge } from '../collect/CollectionDueBadge.tsx';

const DASH = '—';
const GENDERS = ['customers.male', 'customers.female'] as const; // from 1; 0 means that nobody has asked

/** The customer's details, and his figures at this shop. */
export function ProfileDetailsTab({ customer }: { readonly customer: Customer }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { formatDate, formatDateTime, todayKey } = useDates();
  const settings = useSettings().businessSettingsOrEmpty();
  const owed = amountOwed(customer);
  const gender = GENDERS[customer.gender - 1];

  const typed = (words: string | null) => (words === null ? DASH : <span dir="auto">{words}</span>);
  const day = (value: unknown) => <span className="num">{formatDate(value)}</span>;
  const fact = (label: string, value: ReactNode): Fact => ({ label, value });
  const facts: readonly Fact[] = [
    fact(t('customers.phone'), <span className="num">{customer.mobileNumber || DASH}</span>),
    fact(t('columns.email'), typed(customer.email)),
    fact(t('customers.address'), typed(customer.address)),
    fact(t('customers.gender'), gender ? t(gender) : DASH),
    fact(t('customers.dateOfBirth'), day(customer.dob)),
    fact(
      t('customers.nextCollection'),
      <>
        {day(customer.nextCollectionDate)} <CollectionDueBadge status={collectionDueState(customer, todayKey())} />
      </>,
    ),
    fact(t('customers.vatGstNumber'), typed(customer.vatNumber)),
    ...(customer.creditLimit > 0 ? [fact(t('customers.creditLimit'), <Money amount={formatMoney(customer.creditLimit)} />)] : []),
    ...(customer.note === null ? [] : [fact(t('customers.note'), typed(customer.note))]),
    fact(t('customers.customerSince'), day(customer.createdDate)),
    fact(t('customers.lastModifiedDate'), <span className="num">{formatDateTime(customer.modifiedDate)}</span>),
  ];
  const returned = formatMoney(customer.returnsAmount);

  return (
    <div className="pane">
      <div className="cards">
        <StatCard label={t('customers.totalOrders')} figure={String(customer.totalOrders)} />
        <StatCard label={t('columns.totalSpent')} figure={formatMoney(customer.totalSpent)} />
        <StatCard label={t('customers.averageOrder')} figure={formatAverageOrder(customer, formatMoney)} />
        <div className={owed > 0 ? 'bad' : undefined}>
          <StatCard label={t('customers.pendingAmount')} figure={formatMoney(owed)} />
        </div>
        {isLoyaltyOn(settings) && (
          <StatCard
            label={t('customers.loyaltyPoints')}
            figure={customer.loyaltyPoints === null ? DASH : String(roundPoints(customer.loyaltyPoints))}
          />
        )}
        <StatCard label={t('columns.lastVisit')} figure={formatDate(customer.lastVisitDate)} />
      </div>
      {customer.returnsCount > 0 && (
        <p className="muted">
          <MoneyText text={t('customers.returnsLine', { amount: returned, count: customer.returnsCount })} amount={returned} />
        </p>
      )}
      <Sheet title={t('customers.contactInformation')}>
        <KeyValueList facts={facts} />
      </Sheet>
    </div>
  );
}
