import { MapPin, MessageCircle, Phone } from 'lucide-react';
import { deliveryText, onlineOrderDelivery } from '../../../../rules/shop/online/delivery.ts';
import { isRecord, type JsonRecord, recordsOf, text } from '../../../../rules/values.ts';
import { whatsAppNumberLink } from '../../../base/links/chatLink.ts';
import { createBidiIsolate } from '../../../base/numbers/bidi.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { MoneyText } from '../../../kit/data/MoneyText.tsx';
import { SkeletonBlock } from '../../../kit/skeletons/SkeletonBlock.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { beingBilledBy } from '../billRefusal.ts';
import { isNotBilled, type OnlineOrder, onlineOrderTypeOf } from '../orderLists.ts';
import type { OrderStep } from '../orderSteps.ts';
import { OnlineOrderActionButtons } from './OnlineOrderActionButtons.tsx';
import { OnlineOrderStatusChip } from './OnlineOrderStatusChip.tsx';
import { OrderHistory } from './OrderHistory.tsx';
import { OrderKind } from './OrderKind.tsx';
import { quantityText } from './orderItems.ts';

export interface OnlineOrderDetailPanelProps {
  readonly order: OnlineOrder;
  /** Null until its page is read. */
  readonly detail: JsonRecord | null;
  readonly secondsLeft: number | null;
  readonly steps: readonly OrderStep[];
  readonly isBusy: boolean;
  /** This counter holds it: nobody has to be told. */
  readonly isBilledHere: boolean;
  readonly onStep: (step: OrderStep) => void;
}

/** One order, and all that can be done with it. */
export function OnlineOrderDetailPanel(props: OnlineOrderDetailPanelProps) {
  const { order, detail, secondsLeft, steps, isBusy, isBilledHere, onStep } = props;
  const { t, dir } = useLanguage();
  const isolate = createBidiIsolate(() => dir === 'rtl');
  const known: OnlineOrder & JsonRecord = { ...order, ...detail };
  const items = recordsOf(known.items);
  const holder = beingBilledBy(known.billingBy, 0)?.params.name;
  const customerName = text(known.customerName);
  const [placed, receipt, reason] = [text(known.placedAtLocal), known.receiptNumber, text(known.reasonNote)];
  const [note, total] = [text(known.note), text(known.itemsTotalDisplay)];
  const isDelivery = onlineOrderTypeOf(known) === 'delivery';
  return (
    <article className="order">
      <header>
        <div className="grow">
          <h2>
            <bdi>#{String(known.orderNo ?? '')}</bdi>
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
            {receipt ? <> · {onlineOrdersText(t, 'receiptNo', { number: isolate(String(receipt)) })}</> : null}
          </p>
          {holder && !receipt && !isBilledHere && <p className="atBill">{onlineOrdersText(t, 'billingBy', { name: holder })}</p>}
          {reason && (
            <p>
              “<bdi>{reason}</bdi>”
            </p>
          )}
        </div>
        <OnlineOrderStatusChip order={known} secondsLeft={secondsLeft} />
        {isNotBilled(known) && <span className="tag">{onlineOrdersText(t, 'notBilled')}</span>}
      </header>
      <div className="in">
        <Contact order={order} detail={detail} />
        <h3>{onlineOrdersText(t, 'detailItems')}</h3>
        <ul className="bill-lines">
          {items.map((item, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: one product may stand on two lines
            <li key={at}>
              <b className="num">{quantityText(item)}</b>
              <div>
                <bdi>{text(item.title)}</bdi>
                <ItemChange item={item} />
              </div>
              <Money amount={text(item.lineTotalDisplay) ?? text(item.unitPriceDisplay) ?? ''} />
            </li>
          ))}
          {detail === null && (
            <li>
              <SkeletonBlock width="70%" height={16} />
            </li>
          )}
          {known.hasTax === true &&
            [
              [onlineOrdersText(t, 'subtotal'), text(known.subtotalDisplay)],
              [text(known.taxLabel) ?? onlineOrdersText(t, 'tax'), text(known.taxDisplay)],
            ].map(([label, amount]) => (
              <li key={label} className="part">
                <div>{label}</div>
                <Money amount={amount ?? ''} />
              </li>
            ))}
        </ul>
        <div className="sumline">
          <span>
            {onlineOrdersText(t, 'total')} · {onlineOrdersText(t, isDelivery ? 'payOnDelivery' : 'payAtShop')}
          </span>
          <Money amount={total ?? ''} />
        </div>
        {note && (
          <>
            <h3>{onlineOrdersText(t, 'detailNote')}</h3>
            <p>
              <bdi>{note}</bdi>
            </p>
          </>
        )}
        <OrderHistory events={recordsOf(known.events)} />
      </div>
      {steps.length > 0 && (
        <footer className="bar-end">
          <OnlineOrderActionButtons steps={steps} isBusy={isBusy} onStep={onStep} />
        </footer>
      )}
    </article>
  );
}

function ItemChange({ item }: { readonly item: JsonRecord }) {
  const { t } = useLanguage();
  if (item.available === false) return <span className="tag red">{onlineOrdersText(t, 'notAvailableNow')}</span>;
  const price = text(item.nowPriceDisplay);
  if (item.priceChanged !== true || price === null) return null;
  return (
    <span className="tag amber">
      <MoneyText text={onlineOrdersText(t, 'priceChanged', { price })} amount={price} />
    </span>
  );
}

function Contact({ order, detail }: Pick<OnlineOrderDetailPanelProps, 'order' | 'detail'>) {
  const { t } = useLanguage();
  const { bridge } = useShop();
  const customer = isRecord(detail?.customer) ? detail.customer : {};
  const number = text(customer.phoneLocal);
  const phone = number ? [customer.phoneCc && `+${customer.phoneCc}`, number].filter(Boolean).join(' ') : text(order.phone);
  const delivery = onlineOrderDelivery(detail, order);
  const chat = whatsAppNumberLink(phone);
  if (!phone && !delivery) return null;
  return (
    <div className="way">
      {phone && (
        <div>
          <small>{onlineOrdersText(t, 'detailCustomer')}</small>
          <b className="num">{phone}</b>
          <span>
            {!bridge() && ( // the program opens no telephone
              <a className="flat framed row" href={`tel:+${phone.replace(/\D/g, '')}`}>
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
