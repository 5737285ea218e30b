import { ClipboardCheck, PackageMinus, PackagePlus, ShoppingBag, Undo2 } from 'lucide-react';
import type { ReactElement } from 'react';
import { quantityText } from '../../../../rules/shop/products/productFigures.ts';
import { type ItemTimelineEntry, TimelineKind } from '../../../../rules/shop/products/timelineEntry.ts';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { Badge, type BadgeProps } from '../../../kit/says/Badge.tsx';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { shortReceiptNo } from '../itemTimeline.ts';
import { dayMonthText } from '../timelineRange.ts';

interface Look {
  readonly icon: ReactElement;
  readonly title: TextKey;
  readonly badge: BadgeProps['kind'];
  readonly word: TextKey;
  /** What the event did to the stock. */
  readonly sign: string;
}

const LOOKS: Readonly<Record<TimelineKind, Look>> = {
  [TimelineKind.SALE]: {
    icon: <ShoppingBag />,
    title: 'itemDetail.kindSale',
    badge: 'success',
    word: 'itemDetail.sold',
    sign: '−',
  },
  [TimelineKind.REFUND]: {
    icon: <Undo2 />,
    title: 'itemDetail.kindRefund',
    badge: 'danger',
    word: 'itemDetail.refunded',
    sign: '+',
  },
  [TimelineKind.STOCK_ADDED]: {
    icon: <PackagePlus />,
    title: 'itemDetail.kindStockAdded',
    badge: 'muted',
    word: 'itemDetail.stock',
    sign: '+',
  },
  [TimelineKind.STOCK_REDUCED]: {
    icon: <PackageMinus />,
    title: 'itemDetail.kindStockReduced',
    badge: 'muted',
    word: 'itemDetail.stock',
    sign: '−',
  },
  [TimelineKind.COUNT_SET]: {
    icon: <ClipboardCheck />,
    title: 'itemDetail.kindCountSet',
    badge: 'info',
    word: 'itemDetail.stock',
    sign: '= ',
  },
};

const parts = (...all: readonly (string | null)[]) => all.filter(Boolean).join(' · ');

export function ItemTimelineRow({ entry, byWeight }: { readonly entry: ItemTimelineEntry; readonly byWeight: boolean }) {
  const { t } = useLanguage();
  const { toDateKey, formatTime } = useDates();
  const { formatMoney } = useMoney();
  const { kind, at, amount, receiptNumber, reason, createdBy, countedQuantity } = entry;
  const { icon, title, badge, word, sign } = LOOKS[kind];
  const isBill = kind === TimelineKind.SALE || kind === TimelineKind.REFUND;
  const qty = quantityText(countedQuantity ?? entry.quantity, byWeight);
  const moved = `${kind === TimelineKind.COUNT_SET && countedQuantity === null ? '' : sign}${qty}`;
  const by = isBill ? t(byWeight ? 'itemDetail.qtyKg' : 'itemDetail.qtyPcs', { qty: moved }) : createdBy;
  const when = at === '' ? '' : `${dayMonthText(toDateKey(at))}, ${formatTime(at)}`;
  const of = isBill ? receiptNumber && t('itemDetail.receipt', { number: shortReceiptNo(receiptNumber) }) : reason;
  return (
    <li>
      {icon}
      <div>
        <b>{parts(t(title), kind === TimelineKind.COUNT_SET ? null : of)}</b>
        <small>
          <span className="num">{when}</span>
          {by && (
            <>
              {' · '}
              <bdi className={isBill ? 'num' : undefined}>{by}</bdi>
            </>
          )}
        </small>
      </div>
      <div className="amt">
        {isBill ? (
          <Money
            className={kind === TimelineKind.REFUND ? 'bad' : ''}
            amount={`${kind === TimelineKind.REFUND ? '−' : ''}${formatMoney(amount)}`}
          />
        ) : (
          <span className="num">{moved}</span>
        )}
        <Badge kind={badge}>{t(word)}</Badge>
      </div>
    </li>
  );
}
