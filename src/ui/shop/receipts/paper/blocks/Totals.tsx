// The rows from the subtotal to the total. A row without an amount is left out.

import type { ReceiptTotals } from '../../../../../rules/shop/receipts/receiptOrder.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { MoneyRow, Row } from './Row.tsx';

export interface TotalsProps {
  readonly totals: ReceiptTotals;
}

const SHOWN_FROM = 0.005; // half of the smallest amount of most currencies

export function ReceiptDiscountLines({ totals: { discount, discounts } }: TotalsProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const rows = [
    { label: t('receipt.discount'), amount: discounts ? discounts.items : discount },
    { label: t('receipt.billDiscount'), amount: discounts ? discounts.bill : 0 },
  ];
  return rows.map(
    ({ label, amount }) =>
      amount > 0 && (
        <Row key={label} label={label} look="less">
          <span className="money">-{formatMoney(amount)}</span>
        </Row>
      ),
  );
}

export function ReceiptTaxIncludedLine({ totals: { taxIncluded } }: TotalsProps) {
  const { t } = useLanguage();
  return taxIncluded >= SHOWN_FROM && <MoneyRow label={t('receipt.taxIncluded')} amount={taxIncluded} />;
}

export function ReceiptTaxLine({ totals: { tax } }: TotalsProps) {
  const { t } = useLanguage();
  return tax > 0 && <MoneyRow label={t('receipt.tax')} amount={tax} />;
}

export function ReceiptInclTaxAdjustLine({ totals: { inclTaxAdjustment } }: TotalsProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  if (Math.abs(inclTaxAdjustment) < SHOWN_FROM) return null;
  return (
    <Row label={t('receipt.inclTaxAdjust')}>
      <span className="money">
        {inclTaxAdjustment < 0 ? '-' : '+'}
        {formatMoney(Math.abs(inclTaxAdjustment))}
      </span>
    </Row>
  );
}

export function ReceiptChargesLine({ totals: { charges } }: TotalsProps) {
  const { t } = useLanguage();
  return charges > 0 && <MoneyRow label={t('receipt.otherCharges')} amount={charges} />;
}

export function ReceiptRoundOffLine({ totals: { roundOff } }: TotalsProps) {
  const { t } = useLanguage();
  const { hasAmount, signedAmount } = useMoney();
  if (!hasAmount(roundOff)) return null;
  return (
    <Row label={t('billing.roundOff')}>
      <span className="money">{signedAmount(roundOff)}</span>
    </Row>
  );
}

/** In the order in which the cart shows them. */
export function ReceiptTotalLines({ totals }: TotalsProps) {
  const { t } = useLanguage();
  return (
    <div className="receipt-totals">
      <MoneyRow label={t('receipt.subtotal')} amount={totals.subtotal} />
      <ReceiptDiscountLines totals={totals} />
      <ReceiptTaxIncludedLine totals={totals} />
      <ReceiptTaxLine totals={totals} />
      <ReceiptInclTaxAdjustLine totals={totals} />
      <ReceiptChargesLine totals={totals} />
      <ReceiptRoundOffLine totals={totals} />
    </div>
  );
}

export function GrandTotal({ label, amount }: { readonly label: string; readonly amount: number }) {
  const { formatMoney } = useMoney();
  return (
    <div className="receipt-grand">
      <span>{label}</span>
      <span className="money">{formatMoney(amount)}</span>
    </div>
  );
}
