// "Elegant": a single column, with everything centred. The check mark appears after a moment, and the rest with it.

import { Banknote, Check, ChevronDown, Coins, CreditCard, Landmark, ReceiptText, Smartphone, Wallet } from 'lucide-react';
import type { CSSProperties, ReactElement } from 'react';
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
import { SoldSums, SumRow } from './parts/SoldSums.tsx';
import { usePaymentLabel } from './parts/usePaymentWords.tsx';
import './elegant.css';

const ICONS: readonly (readonly [words: readonly string[], icon: ReactElement])[] = [
  [['cash'], <Banknote key="cash" />],
  [['card', 'credit', 'debit'], <CreditCard key="card" />],
  [['upi', 'qr'], <Smartphone key="phone" />],
  [['wallet', 'paytm', 'phonepe'], <Wallet key="wallet" />],
  [['bank', 'transfer', 'neft'], <Landmark key="bank" />],
];

const DOTS = ['#0abf53', '#f2c14e', '#1d4f82', '#b3261e', '#139a9a', '#7a5bb5', '#e0912f', '#0f1d26'];

export default function SuccessDesign2(props: DesignProps) {
  const { sale, invoice, orderDate, onNewOrder } = props;
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const labelOf = usePaymentLabel();
  const { customer, change, payments, pointsHeld } = sale;
  return (
    <div className="elegant">
      <section>
        <Burst />
        <header>
          <h1>{t('payment.paymentSuccessful')}</h1>
          <SaleNumber {...{ sale, invoice, orderDate }} />
        </header>
        {change > 0 && (
          <div className="readout give" data-uncovered="whole">
            <b>{t('payment.changeDue')}</b>
            <MoneyFigure amount={formatMoney(change)} />
          </div>
        )}
        {payments.length > 0 && (
          <div className="ways">
            {payments.map((payment, at) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: two parts may be paid alike
              <span key={at}>
                {lookOfPayment(ICONS, payment.label) ?? <Coins />}
                {labelOf(payment)}
                <b>
                  <Money amount={formatMoney(payment.amount)} />
                </b>
              </span>
            ))}
          </div>
        )}
        {customer && (
          <Guest customer={customer}>
            {pointsHeld !== null && (
              <>
                ★ <span className="num">{pointsHeld}</span> {t('payment.loyaltyPoints')}
              </>
            )}
          </Guest>
        )}
        <ReceiptButtons {...props} />
        <Details sale={sale} />
        <NewOrderButton text={t('payment.startNewOrder')} hint={t('payment.pressEnter')} onNewOrder={onNewOrder} />
      </section>
    </div>
  );
}

function Burst() {
  const dotStyle = (colour: string, at: number): CSSProperties & Record<'--c', string> => ({
    '--c': colour,
    rotate: `${at * 45}deg`,
  });
  return (
    <div className="burst" aria-hidden="true">
      {DOTS.map((colour, at) => (
        <i key={colour} style={dotStyle(colour, at)} />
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
  return (
    <details>
      <summary className="raised">
        <ReceiptText />
        <span className="grow">{t('payment.orderDetails')}</span>
        <ChevronDown />
      </summary>
      <ol>
        {sale.items.map((line, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the same goods may stand on two lines
          <li key={at}>
            <span className="grow">
              {line.name} <span className="num">x{line.quantity}</span>
            </span>
            <Money amount={formatMoney(line.amount)} />
          </li>
        ))}
      </ol>
      <SoldSums sale={sale} subtotal={t('payment.subtotalItems', { count: sale.quantity })}>
        <SumRow label={t('payment.totalPaid')} amount={formatMoney(sale.paid)} />
      </SoldSums>
    </details>
  );
}
