import { useMemo } from 'react';
import { PaymentStatus } from '../../../../rules/shop/billing/billBody.ts';
import type { BillHead } from '../../../../rules/shop/receipts/billRecord.ts';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { BillPages } from '../../../frame/lists/BillPages.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Tooltip } from '../../../kit/buttons/Tooltip.tsx';
import type { Column } from '../../../kit/data/DataTable.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { placeColumn } from '../../../kit/data/placeColumn.tsx';
import { Badge } from '../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { SourceBadge } from '../collect/SourceBadge.tsx';
import type { CreditDueDesk, CreditDueView } from './creditDueDesk.ts';
import { duePage, NO_FILTERS, openAmountOf } from './creditDueRows.ts';

export interface CreditDueTableProps {
  readonly view: CreditDueView;
  readonly desk: CreditDueDesk;
  /** The bills that pass the filters. */
  readonly shown: readonly BillHead[];
  /** This and `onCollect` must stay the same functions between renders, or all rows render again. */
  readonly onOpen: (bill: BillHead) => void;
  /** Null for a user who may not take money. */
  readonly onCollect: ((bill: BillHead) => void) | null;
}

const DASH = '—';

export function CreditDueTable({ view, desk, shown, onOpen, onCollect }: CreditDueTableProps) {
  const { t } = useLanguage();
  const { bills, open, filters, isLoading } = view;
  const { rows, before, page, pages } = duePage(shown, view.page);
  const isNarrowed = filters !== NO_FILTERS && Object.values(filters).some((value) => value.trim() !== '');
  return (
    <BillPages
      label={t('orders.creditDue')}
      columns={useColumns(open, before, onCollect)}
      rows={bills && rows}
      loading={isLoading}
      before={before}
      total={shown.length}
      page={page}
      pages={pages}
      noneKey={isNarrowed ? 'orders.noOrdersMatch' : 'orders.creditDueEmpty'}
      onPage={desk.turnTo}
      onRetry={desk.load}
      onOpen={onOpen}
    />
  );
}

function useColumns(
  open: CreditDueView['open'],
  before: number,
  onCollect: CreditDueTableProps['onCollect'],
): readonly Column<BillHead>[] {
  const { t } = useLanguage();
  const { formatMoneyGrouped } = useMoney();
  const { formatDate, formatTime } = useDates();
  return useMemo(() => {
    const collect: Column<BillHead> = {
      id: 'collect',
      head: t('orders.collect'),
      cell: (bill) =>
        bill.customerId !== null &&
        (openAmountOf(open, bill) ?? 0) > 0 && (
          <Button kind="outline" size="row" onClick={() => onCollect?.(bill)}>
            {t('orders.collect')}
          </Button>
        ),
    };
    return [
      placeColumn(before),
      {
        id: 'receipt',
        head: t('orders.receiptNo'),
        bold: true,
        cell: ({ receiptNumber }) => <span className="num receiptNo">{receiptNumber || DASH}</span>,
      },
      {
        id: 'source',
        head: (
          <Tooltip text={t('reports.info.source')}>
            <span>{t('orders.source')}</span>
          </Tooltip>
        ),
        cell: (bill) => <SourceBadge row={bill} />,
        goes: 'first',
      },
      {
        id: 'customer',
        head: t('orders.customer'),
        cell: ({ customerName, customerMobile }) => (
          <>
            <span className="who">
              <bdi>{customerName ?? DASH}</bdi>
            </span>
            {customerMobile ? (
              <small>
                <span className="num">{customerMobile}</span>
              </small>
            ) : null}
          </>
        ),
      },
      {
        id: 'date',
        head: t('columns.date'),
        cell: ({ orderedDate }) =>
          orderedDate ? (
            <>
              <span className="num">{formatDate(orderedDate)}</span>
              <small>
                <span className="num">{formatTime(orderedDate)}</span>
              </small>
            </>
          ) : (
            DASH
          ),
      },
      {
        id: 'amount',
        head: t('orders.amount'),
        end: true,
        cell: ({ netPrice }) => <Money amount={formatMoneyGrouped(netPrice)} />,
      },
      {
        id: 'open',
        head: t('orders.outstanding'),
        end: true,
        bold: true,
        cell: (bill) => {
          const owed = openAmountOf(open, bill);
          return owed === null ? DASH : <Money className="bad" amount={formatMoneyGrouped(owed)} />;
        },
      },
      {
        id: 'payment',
        head: t('orders.payment'),
        cell: ({ paymentStatus }) =>
          paymentStatus === PaymentStatus.PartiallyPaid ? (
            <Badge kind="info">{t('orders.partial')}</Badge>
          ) : (
            <Badge kind="warning">{t('orders.pending')}</Badge>
          ),
      },
      ...(onCollect ? [collect] : []),
    ];
  }, [t, formatMoneyGrouped, formatDate, formatTime, open, before, onCollect]);
}
