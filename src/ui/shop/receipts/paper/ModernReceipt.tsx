// The receipt in a sans-serif font: each part is a card, separated from the next by a light rule and white space.

import type { ReactNode } from 'react';
import { printableOrderNote } from '../../../../rules/shop/online/orderNotes.ts';
import type { SoldModifier } from '../../../../rules/shop/receipts/billRecord.ts';
import type { ReceiptItem } from '../../../../rules/shop/receipts/receiptOrder.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ExtraLines, ReceiptFooter, ReceiptTerms } from './blocks/Closing.tsx';
import { CustomerLines, shownCustomerOf } from './blocks/Customer.tsx';
import { ReceiptHeader } from './blocks/Header.tsx';
import { ItemCodes } from './blocks/ItemNotes.tsx';
import { DeliverTo, OrderNote } from './blocks/Notes.tsx';
import { hasOrderCode, OrderCode } from './blocks/OrderCode.tsx';
import { OrderRows } from './blocks/OrderRows.tsx';
import { BalanceLine, ChangeLine, PaymentLines, ReceiptLoyaltyLines } from './blocks/Payments.tsx';
import { Money } from './blocks/Row.tsx';
import { ReceiptTaxSummary } from './blocks/TaxSummary.tsx';
import { GrandTotal, ReceiptTotalLines } from './blocks/Totals.tsx';
import { Words } from './blocks/Words.tsx';
import { ReceiptRoot } from './ReceiptRoot.tsx';
import type { ReceiptTemplateProps } from './receiptTemplate.ts';

const Card = ({ children }: { readonly children: ReactNode }) => <div className="card">{children}</div>;

function Chip({ name, price }: SoldModifier) {
  const { formatMoney } = useMoney();
  return (
    <span>
      + <Words>{name}</Words>
      {price > 0 && ` (${formatMoney(price)})`}
    </span>
  );
}

function Line({ item, showsCodes }: { readonly item: ReceiptItem; readonly showsCodes: boolean }) {
  const { formatMoney } = useMoney();
  return (
    <div className="line">
      <div>
        <span>
          <Words>{item.name}</Words>
        </span>
        <Money amount={item.amount} />
      </div>
      <div className="of">
        <span className="num">
          {item.quantity} x {formatMoney(item.price)}
        </span>
      </div>
      {showsCodes && <ItemCodes item={item} />}
      {item.modifiers.length > 0 && (
        <div className="chips">
          {item.modifiers.map((modifier, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the same modifier may be chosen twice, and a printed list never changes
            <Chip key={at} {...modifier} />
          ))}
        </div>
      )}
      {item.comment && (
        <div className="more says">
          <Words>{item.comment}</Words>
        </div>
      )}
    </div>
  );
}

export function ModernReceipt(drawn: ReceiptTemplateProps) {
  const { orderData: receipt, settings } = drawn;
  const { t } = useLanguage();
  const { items, totals, payments, balance } = receipt;
  const customer = shownCustomerOf(receipt, settings);
  const { deliverTo } = receipt;
  const note = printableOrderNote(settings, receipt);
  const showsBalance = settings.showBalanceAmount && balance > 0;
  return (
    <ReceiptRoot form="modern" receipt={receipt} settings={settings} receiptSize={drawn.receiptSize}>
      <Card>
        <ReceiptHeader {...drawn} />
      </Card>
      <Card>
        <OrderRows {...drawn} />
      </Card>
      <Card>
        {items.map((item, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the same goods may stand on two lines, and a printed list never changes
          <Line key={at} item={item} showsCodes={settings.showItemCode} />
        ))}
      </Card>
      <Card>
        <ReceiptTotalLines totals={totals} />
        <GrandTotal label={t('receipt.grandTotal')} amount={totals.grandTotal} />
        <ReceiptTaxSummary totals={totals} />
      </Card>
      {(payments.length > 0 || showsBalance) && (
        <Card>
          <div className="receipt-totals">
            {payments.length > 0 && (
              <>
                <PaymentLines receipt={receipt} />
                <ChangeLine receipt={receipt} />
                <ReceiptLoyaltyLines receipt={receipt} />
              </>
            )}
            {showsBalance && <BalanceLine receipt={receipt} />}
          </div>
        </Card>
      )}
      {customer && <CustomerLines customer={customer} />}
      {deliverTo && (
        <Card>
          <DeliverTo address={deliverTo} />
        </Card>
      )}
      {note && (
        <Card>
          <OrderNote note={note} />
        </Card>
      )}
      {hasOrderCode(receipt, settings) && (
        <Card>
          <OrderCode number={receipt.number} {...drawn} />
        </Card>
      )}
      {settings.termsAndConditions && (
        <Card>
          <ReceiptTerms heading={t('receipt.termsAndConditions')} text={settings.termsAndConditions} />
        </Card>
      )}
      <Card>
        <ReceiptFooter {...drawn} />
        <ExtraLines settings={settings} />
      </Card>
    </ReceiptRoot>
  );
}
