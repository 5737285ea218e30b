// A form with frames, for shops whose customers keep the bill for the tax office: every line with its rate, its discount and its tax.

import type { ReactNode } from 'react';
import { printableOrderNote } from '../../../../rules/shop/online/orderNotes.ts';
import type { ReceiptItem } from '../../../../rules/shop/receipts/receiptOrder.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ExtraLines, ReceiptFooter, ReceiptTerms } from './blocks/Closing.tsx';
import { CustomerReach, shownCustomerOf } from './blocks/Customer.tsx';
import { useBusinessLines } from './blocks/Header.tsx';
import { ItemCodes, ItemWishes } from './blocks/ItemNotes.tsx';
import { DeliverTo, OrderNote } from './blocks/Notes.tsx';
import { hasOrderCode, OrderCode } from './blocks/OrderCode.tsx';
import { NumberedInvoice, useDining, useMoment } from './blocks/OrderRows.tsx';
import { BalanceLine, ChangeLine, PaidLine, PaymentLines, ReceiptLoyaltyLines } from './blocks/Payments.tsx';
import { Money, MoneyRow } from './blocks/Row.tsx';
import { ReceiptTaxRows } from './blocks/TaxRows.tsx';
import { ReceiptTaxSummary } from './blocks/TaxSummary.tsx';
import { GrandTotal, ReceiptTotalLines } from './blocks/Totals.tsx';
import { Words } from './blocks/Words.tsx';
import { ReceiptRoot } from './ReceiptRoot.tsx';
import type { ReceiptTemplateProps } from './receiptTemplate.ts';

const DASH = '—';

const isNarrow = ({ receiptSize }: Pick<ReceiptTemplateProps, 'receiptSize'>) => receiptSize.key === '58mm';

function Box({ heading, children }: { readonly heading: string; readonly children: ReactNode }) {
  return (
    <div className="boxed">
      <b>{heading}</b>
      {children}
    </div>
  );
}

/** The shop's details and the bill's own, side by side where there is room. */
function Head({ number, dining, ...drawn }: ReceiptTemplateProps & { readonly number: string; readonly dining: string }) {
  const { t } = useLanguage();
  const { logo, name, phone, address, taxNumber, website } = useBusinessLines(drawn);
  const momentOf = useMoment();
  const { orderData, settings, cashierName } = drawn;
  const title = (
    <div className="receipt-title">
      <Words>{settings.receiptTitle || t('receipt.taxInvoice')}</Words>
    </div>
  );
  const seller = (
    <>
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
      {phone && (
        <div>
          {t('receipt.ph')} <span className="num">{phone}</span>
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
  const bill = (
    <>
      {number && (
        <div>
          {t('receipt.invoiceHash')} <b className="num">{number}</b>
        </div>
      )}
      <NumberedInvoice bill={orderData.bill} />
      <div>
        {t('columns.date')}: <span className="num">{momentOf(orderData.paidAt)}</span>
      </div>
      {dining && (
        <div>
          <Words>{dining}</Words>
        </div>
      )}
      {settings.showCashierName && cashierName && (
        <div>
          {t('receipt.cashier')}: <Words>{cashierName}</Words>
        </div>
      )}
    </>
  );
  if (isNarrow(drawn)) {
    return (
      <div className="boxed top">
        {logo}
        {title}
        {seller}
        {bill}
      </div>
    );
  }
  return (
    <div className="boxed top">
      <div>
        {logo}
        {seller}
      </div>
      <div>
        {title}
        {bill}
      </div>
    </div>
  );
}

interface LineProps {
  readonly item: ReceiptItem;
  readonly serial: number;
  readonly narrow: boolean;
  readonly showsCodes: boolean;
}

function Line({ item, serial, narrow, showsCodes }: LineProps) {
  return (
    <>
      <tr>
        <td>{serial}</td>
        <td>
          <Words>{item.name}</Words>
          <ItemWishes item={item} />
        </td>
        <td>{item.quantity}</td>
        <td>
          <Money amount={item.price} />
        </td>
        {!narrow && (
          <>
            <td>{item.discount > 0 ? <Money amount={item.discount} look="less" /> : DASH}</td>
            <td>{item.tax ? <span className="num">{item.tax}</span> : DASH}</td>
          </>
        )}
        <td>
          <Money amount={item.amount} look="strong" />
        </td>
      </tr>
      {showsCodes && (item.sku || item.barcode) && (
        <tr className="codes">
          <td />
          <td colSpan={narrow ? 3 : 5}>
            <ItemCodes item={item} />
          </td>
          <td />
        </tr>
      )}
    </>
  );
}

function Lines({ items, ...drawn }: ReceiptTemplateProps & { readonly items: readonly ReceiptItem[] }) {
  const { t } = useLanguage();
  const narrow = isNarrow(drawn);
  return (
    <table>
      <thead>
        <tr>
          <th>{t('receipt.sn')}</th>
          <th>{t('receipt.item')}</th>
          <th>{t('receipt.qty')}</th>
          <th>{t('receipt.rate')}</th>
          {!narrow && (
            <>
              <th>{t('receipt.disc')}</th>
              <th>{t('receipt.taxPercent')}</th>
            </>
          )}
          <th>{t('receipt.amount')}</th>
        </tr>
      </thead>
      <tbody>
        {items.map((item, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the same goods may stand on two lines, and a printed list never changes
          <Line key={at} item={item} serial={at + 1} narrow={narrow} showsCodes={drawn.settings.showItemCode} />
        ))}
      </tbody>
    </table>
  );
}

export function DetailedReceipt(drawn: ReceiptTemplateProps) {
  const { orderData: receipt, settings } = drawn;
  const { t } = useLanguage();
  const dining = useDining(receipt);
  const { items, totals, payments, balance } = receipt;
  const customer = shownCustomerOf(receipt, settings);
  const { deliverTo } = receipt;
  const note = printableOrderNote(settings, receipt);
  return (
    <ReceiptRoot form="detailed" receipt={receipt} settings={settings} receiptSize={drawn.receiptSize}>
      <Head {...drawn} number={receipt.number} dining={dining} />
      {customer && (
        <Box heading={`${t('receipt.billTo')}:`}>
          {customer.name && (
            <div>
              <Words>{customer.name}</Words>
            </div>
          )}
          <CustomerReach {...customer} />
        </Box>
      )}
      <Lines {...drawn} items={items} />
      {(totals.tax > 0 || totals.taxIncluded > 0) && (
        <Box heading={t('receipt.taxSummary')}>
          <div className="receipt-totals">
            <ReceiptTaxRows totals={totals}>
              <MoneyRow label={t('receipt.totalTax')} amount={totals.tax} />
            </ReceiptTaxRows>
          </div>
        </Box>
      )}
      <div className="boxed sums">
        <ReceiptTotalLines totals={totals} />
        <GrandTotal label={t('receipt.grandTotal')} amount={totals.grandTotal} />
        <ReceiptTaxSummary totals={totals} />
        {settings.showBalanceAmount && (
          <div className="receipt-totals">
            <PaidLine receipt={receipt} />
            {balance > 0 && <BalanceLine receipt={receipt} />}
          </div>
        )}
      </div>
      {payments.length > 0 && (
        <Box heading={t('receipt.paymentDetails')}>
          <div className="receipt-totals">
            <PaymentLines receipt={receipt} />
            <ChangeLine receipt={receipt} />
            <ReceiptLoyaltyLines receipt={receipt} />
          </div>
        </Box>
      )}
      {deliverTo && <DeliverTo address={deliverTo} />}
      {note && <OrderNote note={note} />}
      {hasOrderCode(receipt, settings) && <OrderCode number={receipt.number} {...drawn} />}
      {settings.termsAndConditions && <ReceiptTerms heading={t('receipt.termsConditions')} text={settings.termsAndConditions} />}
      <ReceiptFooter {...drawn} />
      <ExtraLines settings={settings} />
    </ReceiptRoot>
  );
}
