// "Celebration": a cup, the change, and then one card of details after another. Nobody has to wait for them: Enter works before they appear.

import { ChevronDown, Trophy } from 'lucide-react';
import type { CSSProperties } from 'react';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { KeyHint } from '../../../../kit/buttons/KeyHint.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { MoneyFigure } from '../../../../kit/data/MoneyFigure.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { DesignProps } from '../designProps.ts';
import type { SoldBill } from '../soldBill.ts';
import { comesAt } from './parts/comesAt.tsx';
import { Guest } from './parts/Guest.tsx';
import { NewOrderButton } from './parts/NewOrderButton.tsx';
import { ReceiptButtons } from './parts/ReceiptButtons.tsx';
import { SaleNumber } from './parts/SaleNumber.tsx';
import { SoldSums } from './parts/SoldSums.tsx';
import { usePaidBill, usePaymentLabel } from './parts/usePaymentWords.tsx';
import './celebration.css';

const CARDS_AT = { facts: 2700, customer: 3000, details: 3300, receipts: 3600, next: 3900 };

/** Where each piece of paper lies, in percent of the head, and how it is turned. */
const CONFETTI: readonly (readonly [left: number, top: number, colour: string])[] = [
  [66, 0, '#0abf53'],
  [17, 53, '#f2c14e'],
  [92, 14, '#1d4f82'],
  [18, 67, '#b3261e'],
  [86, 28, '#139a9a'],
  [19, 81, '#7a5bb5'],
  [80, 42, '#e0912f'],
  [20, 3, '#0f1d26'],
  [74, 56, '#0abf53'],
  [21, 17, '#f2c14e'],
  [68, 70, '#1d4f82'],
  [22, 31, '#b3261e'],
  [94, 84, '#139a9a'],
  [23, 45, '#7a5bb5'],
  [88, 6, '#e0912f'],
];

export default function SuccessDesign4(props: DesignProps) {
  const { sale, invoice, emailSent, onNewOrder } = props;
  const { t } = useLanguage();
  const { customer, pointsEarned } = sale;
  return (
    <div className="celebration">
      <header>
        <Confetti />
        <span className="cup" aria-hidden="true">
          <Trophy />
        </span>
        <h1>{t('payment.congratulations')}</h1>
        <SaleNumber lead={t('payment.paymentSuccessful')} {...{ sale, invoice }} />
      </header>
      <AmountCard sale={sale} />
      <DetailsCard sale={sale} />
      <FactsCard {...props} />
      {customer && (
        <div {...comesAt(CARDS_AT.customer, 'customer')}>
          <section className="plain">
            <Guest customer={customer}>
              {pointsEarned !== null && (
                <>
                  <span className="num">+{pointsEarned}</span> {t('payment.pts')}
                </>
              )}
            </Guest>
          </section>
        </div>
      )}
      <footer>
        <div {...comesAt(CARDS_AT.receipts)}>
          <ReceiptButtons {...props} {...(emailSent && { email: t('payment.sent') })} />
        </div>
        <div {...comesAt(CARDS_AT.next)}>
          <NewOrderButton text={t('payment.newOrder')} hint={<KeyHint keys={t('payment.enter')} />} onNewOrder={onNewOrder} />
        </div>
      </footer>
    </div>
  );
}

function Confetti() {
  const placeOf = (left: number, top: number, colour: string, at: number): CSSProperties => ({
    insetInlineStart: `${left}%`,
    insetBlockStart: `${top}%`,
    rotate: `${at * 29}deg`,
    background: colour,
  });
  return (
    <div className="confetti" aria-hidden="true">
      {CONFETTI.map(([left, top, colour], at) => (
        <i key={left} style={placeOf(left, top, colour, at)} />
      ))}
    </div>
  );
}

function AmountCard({ sale }: { readonly sale: SoldBill }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const paidBill = usePaidBill();
  return (
    <div className="amount">
      <section className="readout" data-uncovered="whole">
        <span>{t('payment.grandTotal')}</span>
        <MoneyFigure amount={formatMoney(sale.totals.grandTotal)} />
        {sale.change > 0 && (
          <div className="give">
            <span>{t('payment.changeDue')}:</span>
            <MoneyFigure inButton amount={formatMoney(sale.change)} />
          </div>
        )}
        <span>{paidBill(sale)}</span>
      </section>
    </div>
  );
}

function FactsCard({ sale, orderDate }: DesignProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const labelOf = usePaymentLabel();
  return (
    <div {...comesAt(CARDS_AT.facts, 'facts')}>
      <section className="plain">
        <p>
          <span>{t('columns.date')}</span>
          <b className="num">{orderDate}</b>
        </p>
        <p>
          <span>{t('payment.payment')}</span>
          <span className="parts">
            {sale.payments.map((payment, at) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: two parts may be paid alike
              <b key={at}>
                {labelOf(payment)}: <Money amount={formatMoney(payment.amount)} />
              </b>
            ))}
          </span>
        </p>
      </section>
    </div>
  );
}

function DetailsCard({ sale }: { readonly sale: SoldBill }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { items, quantity } = sale;
  return (
    <div {...comesAt(CARDS_AT.details, 'details')}>
      <section className="plain">
        <details>
          <summary>
            <b>{t('payment.orderDetails')}</b>
            <span className="grow">{t('payment.itemsQtySummary', { items: items.length, qty: quantity })}</span>
            <ChevronDown />
          </summary>
          <ol>
            {items.map((line, at) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the same goods may stand on two lines
              <li key={at}>
                <span className="grow">
                  <b>{line.name}</b> <span className="num">x{line.quantity}</span>
                </span>
                <Money amount={formatMoney(line.net)} />
              </li>
            ))}
          </ol>
          <SoldSums sale={sale} />
        </details>
      </section>
    </div>
  );
}
