import { ArrowDown, ArrowUp, Pencil, ReceiptText, Trash2 } from 'lucide-react';
import type { ReactElement } from 'react';
import type { LedgerEntry } from '../../../../../rules/shop/customers/ledgerRecord.ts';
import type { LedgerTimelineRow } from '../../../../../rules/shop/customers/ledgerTimeline.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { MoneyText } from '../../../../kit/data/MoneyText.tsx';
import { Badge } from '../../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { type LedgerRowWords, settledBy } from '../rowWords.ts';
import { SettledLines } from './SettledLines.tsx';

/** What can be done with an entry; an action that is left out has no button. */
export interface SlipActions {
  readonly onEditEntry?: ((entry: LedgerEntry) => void) | undefined;
  readonly onDeleteEntry?: ((entry: LedgerEntry) => void) | undefined;
  /** Prints the voucher of the entry. */
  readonly onReceipt?: ((entry: LedgerEntry) => void) | undefined;
  readonly onViewBill?: ((salesOrderId: number) => void) | undefined;
}

export interface LedgerSlipProps extends SlipActions {
  readonly row: LedgerTimelineRow;
  readonly words: LedgerRowWords;
  /** Shows the bills that a payment was used for. */
  readonly onOpen: (row: LedgerTimelineRow) => void;
}

const ICONS = { in: <ArrowDown />, bill: <ReceiptText />, out: <ArrowUp /> };
/** How far a bill is paid. */
const DUE_STATES = {
  paid: { kind: 'success', key: 'customers.paid' },
  partial: { kind: 'warning', key: 'customers.partial' },
  refunded: { kind: 'muted', key: 'customers.refunded' },
} as const;

export function LedgerSlip({ row, words, onOpen, onEditEntry, onDeleteEntry, onReceipt, onViewBill }: LedgerSlipProps) {
  const { t } = useLanguage();
  const { formatMoney, getMoneyDecimals } = useMoney();
  const { kind, entry, amount, balanceAfter, dueSalesOrderId } = row;
  const { title, about, note, author } = words.wordsOf(row);
  const settled = settledBy(row, getMoneyDecimals());
  const balance = formatMoney(balanceAfter);
  const isFree = row.owningBill === null;
  const dueState = row.dueState && DUE_STATES[row.dueState];

  return (
    <li className={`slip ${kind}`}>
      <span className="k">{ICONS[kind]}</span>
      <div className="hd">
        {settled ? (
          <button type="button" className="opens" aria-haspopup="dialog" onClick={() => onOpen(row)}>
            {title}
          </button>
        ) : (
          <b>{title}</b>
        )}
        {onEditEntry && isFree && (
          <SmallButton label={t('customers.editEntry')} onClick={() => onEditEntry(entry)}>
            <Pencil />
          </SmallButton>
        )}
        {onDeleteEntry && isFree && (
          <SmallButton label={t('customers.deleteEntry')} onClick={() => onDeleteEntry(entry)}>
            <Trash2 />
          </SmallButton>
        )}
      </div>
      <Money className="amt" amount={`${kind === 'in' ? '+' : ''}${formatMoney(amount)}`} />
      {settled && <SettledLines settled={settled} words={words} />}
      <p>
        <span>
          {about.map((word) => `${word} · `)}
          <MoneyText text={t('customers.ledgerBal', { amount: balance })} amount={balance} />
        </span>
        {dueState && <Badge kind={dueState.kind}>{t(dueState.key)}</Badge>}
      </p>
      <footer>
        <span className="cut" dir="auto" title={note}>
          <bdi>{note}</bdi>
          {author && (
            <>
              {' · '}
              <bdi>{author}</bdi>
            </>
          )}
        </span>
        {kind === 'bill'
          ? onViewBill &&
            dueSalesOrderId !== null && (
              <button type="button" onClick={() => onViewBill(dueSalesOrderId)}>
                {t('customers.ledgerViewBill')}
              </button>
            )
          : onReceipt && (
              <button type="button" onClick={() => onReceipt(entry)}>
                {t('customers.ledgerReceiptLink')}
              </button>
            )}
      </footer>
    </li>
  );
}

interface SmallButtonProps {
  readonly label: string;
  readonly onClick: () => void;
  readonly children: ReactElement;
}

const SmallButton = ({ label, onClick, children }: SmallButtonProps) => (
  <button type="button" className="x" aria-label={label} title={label} onClick={onClick}>
    {children}
  </button>
);
