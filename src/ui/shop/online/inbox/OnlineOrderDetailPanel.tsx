import { MapPin, MessageCircle, Phone } from 'lucide-react';
import { deliveryText } from '../../../../rules/shop/online/delivery.ts';
import type { OnlineOrder, OnlineOrderDetail, OnlineOrderItem } from '../../../../rules/shop/online/onlineOrderRecord.ts';
import { digitsOf } from '../../../../rules/values.ts';
import { whatsAppNumberLink } from '../../../base/links/chatLink.ts';
import { createBidiIsolate } from '../../../base/numbers/bidi.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { MoneyText } from '../../../kit/data/MoneyText.tsx';
import { SkeletonBlock } from '../../../kit/skeletons/SkeletonBlock.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { OrderStep } from '../orderSteps.ts';
import { OnlineOrderActionButtons } from './OnlineOrderActionButtons.tsx';
import { OnlineOrderStatusChip } from './OnlineOrderStatusChip.tsx';
import { OrderHistory } from './OrderHistory.tsx';
import { OrderKind } from './OrderKind.tsx';
import { quantityText } from './orderItems.ts';

export interface OnlineOrderDetailPanelProps {
  readonly order: OnlineOrder;
  /** Null until the details have loaded. */
  readonly detail: OnlineOrderDetail | null;
  readonly secondsLeft: number | null;
  readonly steps: readonly OrderStep[];
  readonly isBusy: boolean;
  /** This counter holds the order, so nobody has to be told who does. */
  readonly isBilledHere: boolean;
  readonly onStep: (step: OrderStep) => void;
}

/** The details of one order, with all steps that it allows. */
export function OnlineOrderDetailPanel(props: OnlineOrderDetailPanelProps) {
  const { order, detail, secondsLeft, steps, isBusy, isBilledHere, onStep } = props;
  const { t, dir } = useLanguage();
  const isolate = createBidiIsolate(() => dir === 'rtl');
  const known = detail ?? order;
  const { orderNo, customerName, placedAtLocal: placed, receiptNumber: receipt, reasonNote: reason } = known;
  const holder = known.billingBy?.name;
  return (
    <article className="order">
      <header>
        <div className="grow">
          <h2>
            <bdi>#{orderNo}</bdi>
            {customerName && (
              <>
                {' · '}
                <bdi>{customerName}</bdi>
              </>
            )}
          </h2>
          <p>
            <OrderKind order={known} />
            {placed && <> · {onlineOrdersText(t, 'placedAt', { time: isolate(placed) })}</>}
            {receipt && <> · {onlineOrdersText(t, 'receiptNo', { number: isolate(receipt) })}</>}
          </p>
          {holder && !receipt && !isBilledHere && <p className="atBill">{onlineOrdersText(t, 'billingBy', { name: holder })}</p>}
          {reason && (
            <p>
              “<bdi>{reason}</bdi>”
            </p>
          )}
        </div>
        <OnlineOrderStatusChip order={known} secondsLeft={secondsLeft} />
        {known.notBilled && <span className="tag">{onlineOrdersText(t, 'notBilled')}</span>}
      </header>
      <div className="in">
        <Contact order={known} />
        <h3>{onlineOrdersText(t, 'detailItems')}</h3>
        <ul className="bill-lines">
          {detail?.items.map((item, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: one product may stand on two lines
            <li key={at}>
              <b className="num">{quantityText(item)}</b>
              <div>
                <bdi>{item.title}</bdi>
                <ItemChange item={item} />
              </div>
              <Money amount={item.amountDisplay} />
            </li>
          ))}
          {detail === null && (
            <li>
              <SkeletonBlock width="70%" height={16} />
            </li>
          )}
          {detail?.tax && (
            <>
              <li className="part">
                <div>{onlineOrdersText(t, 'subtotal')}</div>
                <Money amount={detail.tax.subtotalDisplay} />
              </li>
              <li className="part">
                <div>{detail.tax.label ?? onlineOrdersText(t, 'tax')}</div>
                <Money amount={detail.tax.amountDisplay} />
              </li>
            </>
          )}
        </ul>
        <div className="sumline">
          <span>
            {onlineOrdersText(t, 'total')} · {onlineOrdersText(t, known.orderType === 'delivery' ? 'payOnDelivery' : 'payAtShop')}
          </span>
          <Money amount={known.itemsTotalDisplay ?? ''} />
        </div>
        {known.note && (
          <>
            <h3>{onlineOrdersText(t, 'detailNote')}</h3>
            <p>
              <bdi>{known.note}</bdi>
            </p>
          </>
        )}
        <OrderHistory events={detail?.events ?? []} />
      </div>
      {steps.length > 0 && (
        <footer className="bar-end">
          <OnlineOrderActionButtons steps={steps} isBusy={isBusy} onStep={onStep} />
        </footer>
      )}
    </article>
  );
}

function ItemChange({ item: { isAvailable, newPriceDisplay: price } }: { readonly item: OnlineOrderItem }) {
  const { t } = useLanguage();
  if (!isAvailable) return <span className="tag red">{onlineOrdersText(t, 'notAvailableNow')}</span>;
  if (price === null) return null;
  return (
    <span className="tag amber">
      <MoneyText text={onlineOrdersText(t, 'priceChanged', { price })} amount={price} />
    </span>
  );
}

function Contact({ order: { phone, delivery } }: { readonly order: OnlineOrder }) {
  const { t } = useLanguage();
  const { bridge } = useShop();
  const chat = whatsAppNumberLink(phone);
  if (!phone && !delivery) return null;
  return (
    <div className="way">
      {phone && (
        <div>
          <small>{onlineOrdersText(t, 'detailCustomer')}</small>
          <b className="num">{phone}</b>
          <span>
            {!bridge() && ( // the till program can't start a phone call
              <a className="flat framed row" href={`tel:+${digitsOf(phone)}`}>
                <Phone />
                {onlineOrdersText(t, 'call')}
              </a>
            )}
            {chat && (
              <a className="flat framed row" href={chat} target="_blank" rel="noreferrer">
                <MessageCircle />
                {onlineOrdersText(t, 'whatsapp')}
              </a>
            )}
          </span>
        </div>
      )}
      {delivery && (
        <div>
          <small>{onlineOrdersText(t, 'deliverTo')}</small>
          <b>
            <bdi>{delivery.addressLine || deliveryText(delivery)}</bdi>
          </b>
          {delivery.addressLine && delivery.landmark && (
            <small>
              {onlineOrdersText(t, 'landmark')}: <bdi>{delivery.landmark}</bdi>
            </small>
          )}
          {delivery.mapsUrl && (
            <span>
              <a className="flat framed row" href={delivery.mapsUrl} target="_blank" rel="noreferrer">
                <MapPin />
                {onlineOrdersText(t, 'openInMaps')}
              </a>
            </span>
          )}
        </div>
      )}
    </div>
  );
}
