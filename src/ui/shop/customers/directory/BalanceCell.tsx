import { useMoney } from '../../../base/ShopProvider.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { balanceLook } from '../balanceLook.ts';

export function BalanceCell({ balance }: { readonly balance: number }) {
  const { t } = useLanguage();
  const { formatMoneyGrouped } = useMoney();
  const amount = formatMoneyGrouped(Math.abs(balance));
  if (balance === 0) return <Money className="muted" amount={amount} />;
  return (
    <>
      <b className={balanceLook(balance)}>
        <Money amount={amount} />
      </b>
      <span className="side">{t(balance < 0 ? 'payment.toReceive' : 'payment.toPay')}</span>
    </>
  );
}
