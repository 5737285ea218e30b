import type { LedgerTimelineRow } from '../../../../../rules/shop/customers/ledgerTimeline.ts';
import type { AdvanceLine, SettledBillLine } from '../../../../../rules/shop/customers/settlementBreakdown.ts';
import { useDates, useMoney } from '../../../../base/ShopProvider.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { Dialog } from '../../../../kit/over/Dialog.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { type LedgerRowWords, settledBy } from '../rowWords.ts';

export interface PaymentDetailsProps {
  readonly row: LedgerTimelineRow;
  readonly words: LedgerRowWords;
  readonly onViewBill?: ((salesOrderId: number) => void) | undefined;
  readonly onClose: () => void;
}

/** All bills that a payment was used for, with their full numbers. */
export function PaymentDetails({ row, words, onViewBill, onClose }: PaymentDetailsProps) {
  const { t } = useLanguage();
  const { formatMoney, getMoneyDecimals } = useMoney();
  return (
    <Dialog open width="small" className="paymentDetails" title={t('customers.entryDetailsTitle')} onClose={onClose}>
      <p className="paidSum">
        <Money amount={`+${formatMoney(row.amount)}`} />
        <span>{words.wordsOf(row).about.join(' · ')}</span>
      </p>
      <h3>{t('customers.entryPaidFor')}</h3>
      <ul>
        {settledBy(row, getMoneyDecimals())?.all.map((line, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the same bill may be named twice
          <li key={at}>
            <SettledLine line={line} label={words.lineLabel(line, 'receiptNumber')} onViewBill={onViewBill} />
            <Money amount={formatMoney(line.amount)} />
          </li>
        ))}
      </ul>
    </Dialog>
  );
}

interface SettledLineProps extends Pick<PaymentDetailsProps, 'onViewBill'> {
  readonly line: SettledBillLine | AdvanceLine;
  readonly label: string;
}

function SettledLine({ line, label, onViewBill }: SettledLineProps) {
  const { t } = useLanguage();
  const { formatMoneyGrouped } = useMoney();
  const { formatDate } = useDates();
  if (line.kind === 'advance' || line.salesOrderId === null || !onViewBill) return <span>{label}</span>;
  const { salesOrderId, receiptNumber, orderedDate, netPrice, amount } = line;
  const title = t('customers.settlementTitle', {
    ref: salesOrderId,
    receipt: receiptNumber,
    date: formatDate(orderedDate),
    invoice: formatMoneyGrouped(netPrice),
    received: formatMoneyGrouped(amount),
  });
  return (
    <button
      type="button"
      className="link"
      title={title}
      aria-label={`${t('customers.entryOpenBill')} ${label}`}
      onClick={() => onViewBill(salesOrderId)}
    >
      {label}
    </button>
  );
}
