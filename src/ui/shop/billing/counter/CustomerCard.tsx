import { useMoney } from '../../../base/ShopProvider.tsx';
import { CloseButton } from '../../../kit/buttons/CloseButton.tsx';
import { KeyHint } from '../../../kit/buttons/KeyHint.tsx';
import { Tooltip } from '../../../kit/buttons/Tooltip.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { balanceLook } from '../../customers/balanceLook.ts';
import { useCart } from '../cart/CartProvider.tsx';

/** The customer of the bill and his open balance. */
export function CustomerCard({ onChoose }: { readonly onChoose: () => void }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { customer, setCustomer } = useCart();
  const balance = customer?.totalBalance ?? 0;
  return (
    <section className="slab buyer">
      <button type="button" onClick={onChoose}>
        <h2>
          {t('counter.customerDetails')} <KeyHint keys="F5" />
        </h2>
        <span>
          <b>
            <bdi>{customer?.displayName || t('counter.walkInCustomer')}</bdi>
          </b>{' '}
          <span className="num muted">{customer?.mobileNumber}</span>
        </span>
        {balance !== 0 && (
          <span className={balanceLook(balance)}>
            {t('columns.balance')}: <Money amount={formatMoney(Math.abs(balance))} />{' '}
            {t(balance > 0 ? 'counter.toPay' : 'counter.toReceive')}
          </span>
        )}
      </button>
      {customer && (
        <Tooltip text={t('counter.removeCustomer')}>
          <CloseButton label={t('counter.removeCustomer')} onClick={() => setCustomer(null)} />
        </Tooltip>
      )}
    </section>
  );
}
