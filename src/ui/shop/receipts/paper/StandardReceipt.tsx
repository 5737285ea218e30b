// The classic receipt: typewriter letters, and dashed rules between the parts.

import { printableOrderNote } from '../../../../rules/shop/online/orderNotes.ts';
import type { ReceiptItem } from '../../../../rules/shop/receipts/receiptOrder.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ExtraLines, ReceiptFooter, ReceiptTerms } from './blocks/Closing.tsx';
import { CustomerLines, shownCustomerOf } from './blocks/Customer.tsx';
import { ReceiptHeader } from './blocks/Header.tsx';
import { ItemCodes, ItemWishes } from './blocks/ItemNotes.tsx';
import { DeliverTo, OrderNote } from './blocks/Notes.tsx';
import { hasOrderCode, OrderCode } from './blocks/OrderCode.tsx';
import { OrderRows } from './blocks/OrderRows.tsx';
import { BalanceLine, ChangeLine, PaymentLines, ReceiptLoyaltyLines } from './blocks/Payments.tsx';
import { Money, Separator } from './blocks/Row.tsx';
import { ReceiptTaxSummary } from './blocks/TaxSummary.tsx';
import { GrandTotal, ReceiptTotalLines } from './blocks/Totals.tsx';
import { Words } from './blocks/Words.tsx';
import { ReceiptRoot } from './ReceiptRoot.tsx';
import type { ReceiptTemplateProps } from './receiptTemplate.ts';

function Item({ item, showsCodes }: { readonly item: ReceiptItem; readonly showsCodes: boolean }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  return (
    <div className="receipt-item">
      <span>
        <Words>{item.name}</Words>
      </span>
      <span className="num">{item.quantity}</span>
      <Money amount={item.amount} look="strong" />
      {showsCodes && <ItemCodes item={item} />}
      {item.discount > 0 && (
        <div className="more less">
          {t('receipt.discount')} <span className="num">-{formatMoney(item.discount)}</span>
        </div>
      )}
      <ItemWishes item={item} />
    </div>
  );
}

export function StandardReceipt(drawn: ReceiptTemplateProps) {
  const { orderData: receipt, settings } = drawn;
  const { t } = useLanguage();
  const { items, totals, payments, balance } = receipt;
  const customer = shownCustomerOf(receipt, settings);
  const { deliverTo } = receipt;
  const note = printableOrderNote(settings, receipt);
  return (
    <ReceiptRoot receipt={receipt} settings={settings} receiptSize={drawn.receiptSize}>
      <ReceiptHeader {...drawn} />
      <Separator />
      <OrderRows {...drawn} />
      <Separator />
      <div className="receipt-items">
        <div className="receipt-items-head">
          <span>{t('receipt.item')}</span>
          <span>{t('receipt.qty')}</span>
          <span>{t('receipt.amount')}</span>
        </div>
        {items.map((item, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the same goods may stand on two lines, and a printed list never changes
          <Item key={at} item={item} showsCodes={settings.showItemCode} />
        ))}
      </div>
      <Separator />
      <ReceiptTotalLines totals={totals} />
      <GrandTotal label={t('receipt.grandTotal')} amount={totals.grandTotal} />
      <ReceiptTaxSummary totals={totals} />
      <Separator />
      {payments.length > 0 && (
        <>
          <div className="receipt-totals">
            <PaymentLines receipt={receipt} />
            <ChangeLine receipt={receipt} />
            <ReceiptLoyaltyLines receipt={receipt} />
          </div>
          <Separator />
        </>
      )}
      {settings.showBalanceAmount && balance > 0 && (
        <>
          <div className="receipt-totals">
            <BalanceLine receipt={receipt} />
          </div>
          <Separator />
        </>
      )}
      {customer && (
        <>
          <CustomerLines customer={customer} />
          <Separator />
        </>
      )}
      {deliverTo && (
        <>
          <DeliverTo address={deliverTo} />
          <Separator />
        </>
      )}
      {note && (
        <>
          <OrderNote note={note} />
          <Separator />
        </>
      )}
      {hasOrderCode(receipt, settings) && (
        <>
          <OrderCode number={receipt.number} {...drawn} />
          <Separator />
        </>
      )}
      {settings.termsAndConditions && (
        <>
          <ReceiptTerms heading={t('receipt.termsAndConditions')} text={settings.termsAndConditions} />
          <Separator />
        </>
      )}
      <ReceiptFooter {...drawn} />
      <ExtraLines settings={settings} />
    </ReceiptRoot>
  );
}
