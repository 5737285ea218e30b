// "Dark hero": the total on a dark band, and the change right below it.

import { Check, ChevronDown, ReceiptText } from 'lucide-react';
import type { CSSProperties } from 'react';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { MoneyFigure } from '../../../../kit/data/MoneyFigure.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { DesignProps } from '../designProps.ts';
import type { SoldBill } from '../soldBill.ts';
import { Guest } from './parts/Guest.tsx';
import { NewOrderButton } from './parts/NewOrderButton.tsx';
import { lookOfPayment } from './parts/paymentLook.ts';
import { ReceiptButtons } from './parts/ReceiptButtons.tsx';
import { SaleNumber } from './parts/SaleNumber.tsx';
import { SoldSums } from './parts/SoldSums.tsx';
import { usePaymentLabel } from './parts/usePaymentWords.tsx';
import './hero.css';

const TONES = [
  [['cash'], 'cash'],
  [['card', 'credit', 'debit'], 'card'],
  [['upi', 'wallet', 'online'], 'upi'],
] as const;

const RAYS = 16; // half of them on each side, clear of the words below

export default function SuccessDesign3(props: DesignProps) {
  const { sale, invoice, orderDate, onNewOrder } = props;
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { customer, change, totals } = sale;
  return (
    <div className="hero">
      <section className="readout" data-uncovered="whole">
        <Firework />
        <h1>{t('payment.paymentSuccessful')}!</h1>
        <SaleNumber {...{ sale, invoice }} />
        <MoneyFigure amount={formatMoney(totals.grandTotal)} />
        <p>{t('payment.orderTotal')}</p>
      </section>
      <section className="below">
        {change > 0 && (
          <div className="give">
            <span>{t('payment.changeDue')}</span>
            <MoneyFigure amount={formatMoney(change)} />
          </div>
        )}
        <Payments sale={sale} />
        {customer && (
          <div className="strip">
            <Guest customer={customer} />
          </div>
        )}
        <ReceiptButtons {...props} print={t('payment.printReceipt')} />
        <Details sale={sale} orderDate={orderDate} />
        <NewOrderButton text={t('payment.startNewOrder')} hint={t('payment.pressEnter')} onNewOrder={onNewOrder} />
      </section>
    </div>
  );
}

function Firework() {
  const rayStyle = (ray: number): CSSProperties & Record<'--far', string> => ({
    rotate: `${(ray % 2 === 0 ? 90 : 270) + (Math.floor(ray / 2) - 3.5) * 9}deg`,
    '--far': `${44 + (Math.floor(ray / 2) % 3) * 25}px`,
  });
  return (
    <span className="ok" aria-hidden="true">
      {Array.from({ length: RAYS }, (_, ray) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a ray has nothing but its place
        <i key={ray} style={rayStyle(ray)} />
      ))}
      <Check />
    </span>
  );
}

function Payments({ sale: { payments } }: { readonly sale: SoldBill }) {
  const { formatMoney } = useMoney();
  const labelOf = usePaymentLabel();
  if (payments.length === 0) return null;
  return (
    <div className="ways">
      {payments.map((payment, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two parts may be paid alike
        <span key={at} className="strip" data-tone={lookOfPayment(TONES, payment.label)}>
          {labelOf(payment)}
          <b>
            <Money amount={formatMoney(payment.amount)} />
          </b>
        </span>
      ))}
    </div>
  );
}

function Details({ sale, orderDate }: Pick<DesignProps, 'sale' | 'orderDate'>) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  return (
    <details>
      <summary className="raised">
        <ReceiptText />
        <span className="grow">{t('payment.orderDetails')}</span>
        <ChevronDown />
      </summary>
      <p>
        <span className="num">{orderDate}</span>
        <span>
          {sale.quantity} {t(sale.quantity === 1 ? 'payment.item' : 'payment.items')}
        </span>
      </p>
      <ol>
        {sale.items.map((line, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the same goods may stand on two lines
          <li key={at}>
            <span className="grow">
              {line.name} <span className="num">x{line.quantity}</span>
            </span>
            <Money amount={formatMoney(line.net)} />
          </li>
        ))}
      </ol>
      <SoldSums sale={sale} charges={t('payment.charges')} />
    </details>
  );
}
