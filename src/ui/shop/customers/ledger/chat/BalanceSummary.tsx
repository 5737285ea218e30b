import { balanceStateOf, type Customer } from '../../../../../rules/shop/customers/customerRecord.ts';
import { createBidiIsolate } from '../../../../base/numbers/bidi.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { MoneyFigure } from '../../../../kit/data/MoneyFigure.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { pointsText } from './pointsWords.ts';

const LABELS = {
  receive: 'customers.balanceToReceive',
  pay: 'customers.balanceToPay',
  settled: 'customers.noBalance',
} as const;

export interface BalanceSummaryProps {
  readonly customer: Customer;
  readonly totalBalance: number;
  readonly hasPoints: boolean;
}

export function BalanceSummary({ customer, totalBalance, hasPoints }: BalanceSummaryProps) {
  const { t } = useLanguage();
  const { formatMoney, getMoneyDecimals } = useMoney();
  const { loyaltyPoints } = customer;
  return (
    <>
      <section className="readout owed" data-uncovered="whole">
        <span>{t(LABELS[balanceStateOf(totalBalance, getMoneyDecimals())])}</span>
        <MoneyFigure amount={formatMoney(Math.abs(totalBalance))} />
      </section>
      <div className="pills">
        <CreditLimit customer={customer} owed={-totalBalance} />
        {hasPoints && loyaltyPoints !== null && (
          <span className="tag">{t('customers.loyaltyPointsPill', { points: pointsText(loyaltyPoints) })}</span>
        )}
        {customer.whatsappOptOut && (
          <span className="tag red" title={t('customers.whatsappOptedOut')}>
            {t('customers.whatsappOffTag')}
          </span>
        )}
      </div>
    </>
  );
}

function CreditLimit({ customer, owed }: { readonly customer: Customer; readonly owed: number }) {
  const { t, dir } = useLanguage();
  const { formatMoneyGrouped } = useMoney();
  const isolate = createBidiIsolate(() => dir === 'rtl'); // after an Arabic word, the currency would change sides
  const { creditLimit: credit } = customer;
  if (credit <= 0) return null;
  const limit = isolate(formatMoneyGrouped(credit));
  if (owed > credit) return <span className="tag red">{t('customers.creditOverLimitPill', { limit })}</span>;
  const available = isolate(formatMoneyGrouped(credit - Math.max(0, owed)));
  return <span className="tag amber">{t('customers.creditLimitPill', { limit, available })}</span>;
}
