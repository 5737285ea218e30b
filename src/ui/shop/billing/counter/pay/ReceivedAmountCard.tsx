import { PAYMENT_TYPE_ID_CREDIT } from '../../../../../rules/shop/billing/billBody.ts';
import { paymentTypeDisplayName } from '../../../../../rules/shop/billing/payment/paymentTypes.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { useSaid } from '../../../../base/useSaid.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { Select } from '../../../../kit/choices/Select.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { useToast } from '../../../../kit/over/ToastProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useCart } from '../../cart/CartProvider.tsx';
import { methodPicture } from '../../payment/methodPicture.tsx';
import { allBy, allInCash } from './paymentChoice.ts';
import type { CounterPay } from './useCounterPay.tsx';
import './pay.css';

/** How the bill is going to be paid. One way for all of it is chosen right here. */
export function ReceivedAmountCard({ pay }: { readonly pay: CounterPay }) {
  const { t } = useLanguage();
  const say = useSaid();
  const { formatMoney } = useMoney();
  const { showToast } = useToast();
  const { totals, customer } = useCart();
  const { sale, view, methods, request } = pay.inside;
  const { payments, change } = view.choice ?? allInCash(methods, totals.netPrice);

  function choose(id: number): void {
    const method = methods.find((each) => each.id === id);
    if (id === PAYMENT_TYPE_ID_CREDIT && !customer) {
      showToast('error', t('counter.customerMandatoryCredit'));
      request.onChooseCustomer(true);
    } else if (method) {
      sale.choose(allBy(method, totals.netPrice));
    }
  }

  const options = methods.map(({ id, name }) => ({
    value: String(id),
    text: paymentTypeDisplayName(t, id, name),
    icon: methodPicture(id, name),
  }));
  return (
    <section className="slab received">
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
            onChange={(id) => choose(Number(id))}
            disabled={pay.isSaving}
          />
          <button type="button" className="amount" onClick={() => pay.openPayment(paymentTypeId)}>
            <Money amount={formatMoney(amount)} />
          </button>
        </div>
      ))}
      {change > 0 && (
        <div className="part">
          <span>{t('counter.change')}</span>
          <Money amount={formatMoney(change)} />
        </div>
      )}
    </section>
  );
}
