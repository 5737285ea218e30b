import { PAYMENT_TYPE_ID_CREDIT } from '../../../../../rules/shop/billing/billBody.ts';
import { paymentTypeDisplayName } from '../../../../../rules/shop/billing/payment/paymentTypes.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { useSaid } from '../../../../base/useSaid.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { Select } from '../../../../kit/choices/Select.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { MoneyText } from '../../../../kit/data/MoneyText.tsx';
import { useToast } from '../../../../kit/over/ToastProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useCart } from '../../cart/CartProvider.tsx';
import { methodPicture } from '../../payment/methodPicture.tsx';
import { payingOf } from './paymentChoice.ts';
import type { CounterPay } from './useCounterPay.tsx';
import './pay.css';

/** Shows how the bill is going to be paid. The payment type of the whole bill, or of one of its parts, can be changed here. */
export function ReceivedAmountCard({ pay }: { readonly pay: CounterPay }) {
  const { t } = useLanguage();
  const say = useSaid();
  const { formatMoney, getMoneyDecimals } = useMoney();
  const { showToast } = useToast();
  const { payBy, totals, customer } = useCart();
  const { view, methods, request } = pay.inside;
  const { payments, change, open } = payingOf(payBy, { total: totals.netPrice, decimals: getMoneyDecimals(), methods });
  const rest = formatMoney(open);

  function choose(part: number, id: number): void {
    if (id === PAYMENT_TYPE_ID_CREDIT && !customer) {
      showToast('error', t('counter.customerMandatoryCredit'));
      request.onChooseCustomer(part);
    } else {
      pay.payPartBy(id, part);
    }
  }

  const options = methods.map(({ id, name }) => ({
    value: String(id),
    text: paymentTypeDisplayName(t, id, name),
    icon: methodPicture(id, name),
  }));
  return (
    <section className="slab receivedCard">
      <header>
        <h2>{t('counter.receivedAmount')}</h2>
        <Button kind="link" size="row" onClick={() => pay.openPayment()}>
          {t('counter.more')} ›
        </Button>
      </header>
      {view.problem && (
        <p className="bad" role="alert">
          {say(view.problem)}
        </p>
      )}
      {payments.map(({ paymentTypeId, method, amount }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two parts may be paid alike
        <div className="part" key={at}>
          <Select
            label={t('counter.paymentMethod')}
            size="till"
            options={options}
            value={String(paymentTypeId)}
            placeholder={paymentTypeDisplayName(t, paymentTypeId, method)}
            onChange={(id) => choose(at, Number(id))}
            disabled={pay.isSaving}
          />
          <button type="button" className="amount" onClick={() => pay.openPayment(paymentTypeId)}>
            <Money amount={formatMoney(amount)} />
          </button>
        </div>
      ))}
      {open > 0 && (
        <p className="open">
          <MoneyText text={t('counter.remaining', { amount: rest })} amount={rest} />
        </p>
      )}
      {change > 0 && (
        <div className="part">
          <span>{t('counter.change')}</span>
          <Money amount={formatMoney(change)} />
        </div>
      )}
    </section>
  );
}
