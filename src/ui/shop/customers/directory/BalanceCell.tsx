import { useMoney } from '../../../base/ShopProvider.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

/** Below 0, the customer owes the shop. */
export function BalanceCell({ balance }: { readonly balance: number }) {
  const { t } = useLanguage();
  const { formatMoneyGrouped } = useMoney();
  const amount = formatMoneyGrouped(Math.abs(balance));
  if (balance === 0) return <Money className="muted" amount={amount} />;
  return (
    <>
      <b className={balance < 0 ? 'bad' : 'rec'}>
        <Money amount={amount} />
      </b>
      <span className="side">{t(balance < 0 ? 'payment.toReceive' : 'payment.toPay')}</span>
    </>
  );
}
