// The tax invoice in typewriter letters: each line with its name above and its figures below, so that four amounts fit a roll.

import { printableOrderNote } from '../../../../rules/shop/online/orderNotes.ts';
import type { ReceiptItem, ReceiptTotals } from '../../../../rules/shop/receipts/receiptOrder.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ExtraLines, ReceiptFooter, ReceiptTerms } from './blocks/Closing.tsx';
import { useBusinessLines } from './blocks/Header.tsx';
import { ItemWishes } from './blocks/ItemNotes.tsx';
import { hasOrderCode, OrderCode } from './blocks/OrderCode.tsx';
import { NumberedInvoice, useDining, useMoment } from './blocks/OrderRows.tsx';
import { BalanceLine, ChangeLine, PaidLine, PaymentLines, ReceiptLoyaltyLines } from './blocks/Payments.tsx';
import { Money, MoneyRow, Separator } from './blocks/Row.tsx';
import { ReceiptTaxRows } from './blocks/TaxRows.tsx';
import { ReceiptTaxSummary } from './blocks/TaxSummary.tsx';
import {
  GrandTotal,
  ReceiptChargesLine,
  ReceiptDiscountLines,
  ReceiptInclTaxAdjustLine,
  ReceiptRoundOffLine,
  ReceiptTaxLine,
} from './blocks/Totals.tsx';
import { Words } from './blocks/Words.tsx';
import { ReceiptRoot } from './ReceiptRoot.tsx';
import type { ReceiptTemplateProps } from './receiptTemplate.ts';

const DASH = '—';

function useTaxableAmount({ taxableValue, byRate, subtotal, discount }: ReceiptTotals): number {
  const { roundHalfUp } = useMoney();
  if (taxableValue !== null) return taxableValue;
  return byRate.length > 0 ? roundHalfUp(byRate.reduce((sum, row) => sum + row.taxableValue, 0)) : subtotal - discount;
}

function Head(drawn: ReceiptTemplateProps) {
  const { t } = useLanguage();
  const { logo, name, phone, address, taxNumber, website } = useBusinessLines(drawn);
  return (
    <>
      <div className="receipt-header">
        {logo}
        <div className="receipt-title">
          <Words>{drawn.settings.receiptTitle || t('receipt.taxInvoice')}</Words>
        </div>
        {name && (
          <div className="receipt-biz-name">
            <Words>{name}</Words>
          </div>
        )}
        {address && (
          <div>
            <Words>{address}</Words>
          </div>
        )}
      </div>
      {phone && (
        <div>
          {t('receipt.phoneNo')} <span className="num">{phone}</span>
        </div>
      )}
      {website && <div>{website}</div>}
      {taxNumber && (
        <div>
          <b>{taxNumber}</b>
        </div>
      )}
    </>
  );
}

function Line({
  item,
  serial,
  showsCodes,
}: {
  readonly item: ReceiptItem;
  readonly serial: number;
  readonly showsCodes: boolean;
}) {
  const { t } = useLanguage();
  const code = item.sku || item.barcode;
  return (
    <>
      <div className="name strong">
        <span>{serial}</span>
        <span>
          <Words>{item.name}</Words>
        </span>
      </div>
      <ItemWishes item={item} />
      <div>
        <bdi>
          {item.quantity} {t('receipt.pcs')}
        </bdi>
        <Money amount={item.price} />
        <Money amount={item.price} />
        <Money amount={item.amount} look="strong" />
      </div>
      {showsCodes && code && (
        <div className="code">
          <span className="num">{code}</span>
          <span className="num">{item.discountPercent > 0 ? `${item.discountPercent}%` : DASH}</span>
          <span className="num">{item.tax || DASH}</span>
        </div>
      )}
    </>
  );
}

function Lines({ items, showsCodes }: { readonly items: readonly ReceiptItem[]; readonly showsCodes: boolean }) {
  const { t } = useLanguage();
  return (
    <div className="figures">
      <div className="name strong">
        <span>{t('receipt.sn')}</span>
        <span>{t('receipt.items')}</span>
      </div>
      <div className="strong">
        <span>{t('receipt.qty')}</span>
        <span>{t('receipt.rate')}</span>
        <span>{t('receipt.mrp')}</span>
        <span>{t('receipt.amt')}</span>
      </div>
      {showsCodes && (
        <div className="strong code">
          <span>{t('receipt.itemCode')}</span>
          <span>{t('receipt.disc')}</span>
          <span>{t('receipt.tax')}</span>
        </div>
      )}
      <Separator />
      {items.map((item, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the same goods may stand on two lines, and a printed list never changes
        <Line key={at} item={item} serial={at + 1} showsCodes={showsCodes} />
      ))}
    </div>
  );
}

export function InvoiceReceipt(drawn: ReceiptTemplateProps) {
  const { orderData: receipt, settings } = drawn;
  const { t } = useLanguage();
  const momentOf = useMoment();
  const dining = useDining(receipt);
  const { items, totals, customer, payments, balance } = receipt;
  const taxable = useTaxableAmount(totals);
  const { deliverTo } = receipt;
  const note = printableOrderNote(settings, receipt);
  return (
    <ReceiptRoot form="invoice" receipt={receipt} settings={settings} receiptSize={drawn.receiptSize}>
      <Head {...drawn} />
      <div className="receipt-sep whole" />
      {receipt.number && (
        <div>
          {t('receipt.invoiceNumber')} <b className="num">{receipt.number}</b>
        </div>
      )}
      <NumberedInvoice bill={receipt.bill} />
      <div>
        {t('receipt.invoiceDate')} <span className="num">{momentOf(receipt.paidAt)}</span>
      </div>
      {dining && (
        <div>
          <Words>{dining}</Words>
        </div>
      )}
      <div>
        {t('receipt.billTo')}: <Words>{customer?.name || t('receipt.cashSale')}</Words>
        {settings.showCustomerPhone && customer?.phone && (
          <>
            {' '}
            <span className="num">({customer.phone})</span>
          </>
        )}
      </div>
      {settings.showCustomerAddress && customer?.address && (
        <div>
          {t('receipt.address')}: <Words>{customer.address}</Words>
        </div>
      )}
      <Separator />
      <Lines items={items} showsCodes={settings.showItemCode} />
      <Separator />
      <div className="receipt-totals">
        <MoneyRow label={t('receipt.subTotal')} amount={totals.subtotal} />
      </div>
      <Separator />
      <div className="receipt-totals">
        <MoneyRow label={t('receipt.taxableAmount')} amount={taxable} />
        <ReceiptTaxRows totals={totals}>
          <ReceiptTaxLine totals={totals} />
        </ReceiptTaxRows>
        <ReceiptChargesLine totals={totals} />
        <ReceiptDiscountLines totals={totals} />
        <ReceiptInclTaxAdjustLine totals={totals} />
        <ReceiptRoundOffLine totals={totals} />
      </div>
      <Separator />
      <GrandTotal label={t('receipt.totalAmount')} amount={totals.grandTotal} />
      <ReceiptTaxSummary totals={totals} />
      <div className="receipt-totals">
        <PaidLine receipt={receipt} />
        {settings.showBalanceAmount && balance > 0 && <BalanceLine receipt={receipt} />}
        <ChangeLine receipt={receipt} />
        <ReceiptLoyaltyLines receipt={receipt} />
      </div>
      {payments.length > 0 && (
        <>
          <Separator />
          <div className="receipt-totals">
            <PaymentLines receipt={receipt} />
          </div>
        </>
      )}
      {deliverTo && (
        <>
          <Separator />
          <b>{t('receipt.deliverTo')}</b>
          <div className="address" data-testid="receipt-deliver-to">
            <Words>{deliverTo}</Words>
          </div>
        </>
      )}
      {note && (
        <>
          <Separator />
          <b>{t('receipt.notes')}</b>
          <div className="receipt-note">
            <Words>{note}</Words>
          </div>
        </>
      )}
      {settings.termsAndConditions && (
        <>
          <Separator />
          <ReceiptTerms heading={t('receipt.termsAndConditions')} text={settings.termsAndConditions} />
        </>
      )}
      <Separator />
      <ReceiptFooter {...drawn} />
      {hasOrderCode(receipt, settings) && <OrderCode number={receipt.number} {...drawn} />}
      <ExtraLines settings={settings} />
    </ReceiptRoot>
  );
}
