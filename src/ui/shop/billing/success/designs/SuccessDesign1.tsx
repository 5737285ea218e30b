// "Classic": the change in the middle, everything else around it in the order in which a cashier needs it.

import { Banknote, Check, ChevronRight, Coins, CreditCard, ReceiptText, Smartphone, Wallet } from 'lucide-react';
import type { ReactElement } from 'react';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { MoneyFigure } from '../../../../kit/data/MoneyFigure.tsx';
import { Count } from '../../../../kit/says/Count.tsx';
import { withOneSuffix } from '../../../../locales/fillText.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { DesignProps } from '../designProps.ts';
import type { SoldBill } from '../soldBill.ts';
import { Guest } from './parts/Guest.tsx';
import { LineNotes } from './parts/LineNotes.tsx';
import { NewOrderButton } from './parts/NewOrderButton.tsx';
import { lookOfPayment } from './parts/paymentLook.ts';
import { ReceiptButtons } from './parts/ReceiptButtons.tsx';
import { SaleNumber } from './parts/SaleNumber.tsx';
import { SoldSums } from './parts/SoldSums.tsx';
import { usePaidBill, usePaymentLabel } from './parts/usePaymentWords.tsx';
import './classic.css';

const ICONS: readonly (readonly [words: readonly string[], icon: ReactElement])[] = [
  [['cash'], <Banknote key="cash" />],
  [['card', 'credit', 'debit'], <CreditCard key="card" />],
  [['upi', 'online', 'digital'], <Smartphone key="phone" />],
  [['wallet', 'store'], <Wallet key="wallet" />],
];

export default function SuccessDesign1(props: DesignProps) {
  const { sale, invoice, orderDate, emailSent, onNewOrder } = props;
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const paidBill = usePaidBill();
  const labelOf = usePaymentLabel();
  const { customer, change, payments, pointsEarned } = sale;
  return (
    <div className="classic">
      <section>
        <header>
          <Confetti />
          <h1>{t('payment.paymentSuccessful')}</h1>
          <SaleNumber {...{ sale, invoice, orderDate }} />
        </header>
        {change > 0 && (
          <div className="readout change" data-uncovered="whole">
            <div>
              <b>{t('payment.changeDue')}</b>
              <span>{paidBill(sale)}</span>
            </div>
            <MoneyFigure amount={formatMoney(change)} />
          </div>
        )}
        <div className="facts">
          {payments.map((payment, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two parts may be paid alike
            <span key={at} className="fact">
              {lookOfPayment(ICONS, payment.label) ?? <Coins />}
              <span className="grow">{labelOf(payment)}</span>
              <b>
                <Money amount={formatMoney(payment.amount)} />
              </b>
            </span>
          ))}
          {customer && (
            <div className="fact">
              <Guest customer={customer}>
                {pointsEarned !== null && (
                  <>
                    ★ <span className="num">+{pointsEarned}</span> {t('payment.pts')}
                  </>
                )}
              </Guest>
            </div>
          )}
        </div>
        <ReceiptButtons {...props} {...(emailSent && { email: t('payment.sentExclaim') })} />
        <Details sale={sale} />
        <NewOrderButton text={t('payment.newOrder')} hint={t('payment.pressEnter')} onNewOrder={onNewOrder} />
      </section>
    </div>
  );
}

function Confetti() {
  return (
    <div className="hit" aria-hidden="true">
      {[12, 57, 102, 147, 192, 237, 282, 327].map((angle) => (
        <i key={angle} style={{ rotate: `${angle}deg` }} />
      ))}
      <span>
        <Check />
      </span>
    </div>
  );
}

function Details({ sale }: { readonly sale: SoldBill }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { items } = sale;
  return (
    <details>
      <summary className="raised">
        <ReceiptText />
        <span>{t('payment.orderDetails')}</span>
        <Count count={items.length} text={t(withOneSuffix('payment.itemsCount', items.length), { count: items.length })} />
        <span className="grow" />
        <ChevronRight />
      </summary>
      <div className="slip">
        <h2>{t('payment.orderDetails')}</h2>
        <ol>
          {items.map((line, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the same goods may stand on two lines
            <li key={at}>
              <span className="quantity num">{line.quantity}x</span>
              <div className="grow">
                <b>{line.name}</b>
                <LineNotes line={line} />
              </div>
              <b>
                <Money amount={formatMoney(line.net)} />
              </b>
            </li>
          ))}
        </ol>
        <SoldSums sale={sale} />
      </div>
    </details>
  );
}
