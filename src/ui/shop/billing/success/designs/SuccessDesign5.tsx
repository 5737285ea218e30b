// "Split panel": what was sold on one side, what to hand back on the other.

import { Check } from 'lucide-react';
import { useMoney, useSettings } from '../../../../base/ShopProvider.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { MoneyFigure } from '../../../../kit/data/MoneyFigure.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { taxRateLabel } from '../../../receipts/paper/blocks/TaxSummary.tsx';
import type { DesignProps } from '../designProps.ts';
import type { SoldBill } from '../soldBill.ts';
import { comesAt } from './parts/comesAt.tsx';
import { Guest } from './parts/Guest.tsx';
import { LineNotes } from './parts/LineNotes.tsx';
import { NewOrderButton } from './parts/NewOrderButton.tsx';
import { ReceiptButtons } from './parts/ReceiptButtons.tsx';
import { SaleNumber } from './parts/SaleNumber.tsx';
import { SoldSums, SumRow } from './parts/SoldSums.tsx';
import { usePaidBill, usePaymentLabel } from './parts/usePaymentWords.tsx';
import './parted.css';

const FIRST_LINE_MS = 600;
const NEXT_LINE_MS = 100;
const SEEN_LINES = 12; // those below are there when somebody scrolls to them

const lineComesAt = (at: number) => comesAt(FIRST_LINE_MS + Math.min(at, SEEN_LINES) * NEXT_LINE_MS);

export default function SuccessDesign5(props: DesignProps) {
  const { sale, invoice, orderDate, emailSent, onNewOrder } = props;
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const paidBill = usePaidBill();
  const { customer, change, pointsEarned } = sale;
  return (
    <div className="parted">
      <Sold sale={sale} />
      <section className="paid">
        <header>
          <span className="ok" aria-hidden="true">
            <Check />
          </span>
          <h1>{t('payment.paidSuccessfully')}</h1>
          <SaleNumber {...{ sale, invoice, orderDate }} />
        </header>
        {change > 0 && (
          <div {...comesAt(1100)}>
            <div className="readout give" data-uncovered="whole">
              <b>{t('payment.changeDue')}</b>
              <span>{paidBill(sale)}</span>
              <MoneyFigure amount={formatMoney(change)} />
            </div>
          </div>
        )}
        <InvoiceSummary sale={sale} orderDate={orderDate} />
        <PaymentSummary sale={sale} />
        {customer && (
          <div {...comesAt(1400)}>
            <div className="block">
              <Guest customer={customer}>
                {pointsEarned !== null && (
                  <>
                    <span className="num">+{pointsEarned}</span> {t('payment.pts')}
                  </>
                )}
              </Guest>
            </div>
          </div>
        )}
        <div {...comesAt(1500)}>
          <ReceiptButtons {...props} {...(emailSent && { email: t('payment.sent') })} />
        </div>
        <div {...comesAt(1600)}>
          <NewOrderButton text={t('payment.newOrder')} hint={t('payment.enterHint')} onNewOrder={onNewOrder} />
        </div>
        <p {...comesAt(1700)}>{t('payment.pressEnterStartNew')}</p>
      </section>
    </div>
  );
}

function Sold({ sale }: { readonly sale: SoldBill }) {
  const { t } = useLanguage();
  const { formatMoney, formatMoneyGrouped } = useMoney();
  const { items, quantity, totals } = sale;
  const { taxIncluded, byTax } = totals;
  return (
    <section className="goods">
      <header>
        <h2>{t('payment.orderItems')}</h2>
        <span>
          {items.length} {t('payment.items')} · {quantity} {t('payment.qty')}
        </span>
      </header>
      <div className="lines">
        <table className="data-table">
          <thead>
            <tr>
              <th>{t('payment.serialNo')}</th>
              <th>{t('columns.name')}</th>
              <th className="n">{t('payment.rate')}</th>
              <th className="c">{t('payment.qty')}</th>
              <th className="n">{t('payment.amount')}</th>
            </tr>
          </thead>
          <tbody>
            {items.map((line, at) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the same goods may stand on two lines
              <tr key={at} {...lineComesAt(at)}>
                <td>{at + 1}</td>
                <td>
                  <b>{line.name}</b>
                  <small>
                    <span className="num">
                      {line.quantity} x {formatMoneyGrouped(line.price)}
                    </span>
                  </small>
                  <LineNotes line={line} discountSign="◇ " />
                </td>
                <td className="n">
                  <Money amount={formatMoney(line.price)} />
                </td>
                <td className="c">{line.quantity}</td>
                <td className="n">
                  <b>
                    <Money amount={formatMoney(line.net)} />
                  </b>
                </td>
              </tr>
            ))}
          </tbody>
        </table>
      </div>
      <footer {...comesAt(1000)}>
        <SoldSums
          sale={sale}
          included={taxIncluded > 0 && <SumRow label={t('billing.taxIncluded')} amount={formatMoney(taxIncluded)} />}
          taxes={byTax?.rows.map((row) => (
            <SumRow key={`${row.name} ${row.rate} ${row.included}`} label={taxRateLabel(row, t)} amount={formatMoney(row.tax)} />
          ))}
          total={
            <>
              {t('payment.total')} <small>{t('payment.itemsQtySummary', { items: items.length, qty: quantity })}</small>
            </>
          }
        />
      </footer>
    </section>
  );
}

function InvoiceSummary({ sale, orderDate }: Pick<DesignProps, 'sale' | 'orderDate'>) {
  const { t } = useLanguage();
  const { isDiningOptionEnabled } = useSettings();
  return (
    <div {...comesAt(1200)}>
      <div className="block ofInvoice">
        <h2>{t('payment.invoiceSummary')}</h2>
        <dl>
          <div className="sumRow">
            <dt>{t('payment.orderNumber')}</dt>
            <dd className="num">{sale.number}</dd>
          </div>
          <div className="sumRow">
            <dt>{t('columns.date')}</dt>
            <dd className="num">{orderDate}</dd>
          </div>
          {isDiningOptionEnabled() && (
            <div className="sumRow">
              <dt>{t('payment.dining')}</dt>
              <dd>{sale.diningOption || t('payment.dineIn')}</dd>
            </div>
          )}
        </dl>
      </div>
    </div>
  );
}

function PaymentSummary({ sale: { payments, paid, balance } }: { readonly sale: SoldBill }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const labelOf = usePaymentLabel();
  return (
    <div {...comesAt(1300)}>
      <div className="block">
        <h2>{t('payment.paymentSummary')}</h2>
        <dl>
          {payments.map((payment, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two parts may be paid alike
            <SumRow key={at} label={labelOf(payment)} amount={formatMoney(payment.amount)} />
          ))}
          <SumRow label={<b>{t('payment.totalPaid')}</b>} amount={formatMoney(paid)} />
          <SumRow label={t('payment.remaining')} amount={formatMoney(balance)} />
        </dl>
      </div>
    </div>
  );
}
