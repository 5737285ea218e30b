import type { ListedShift } from '../../../../rules/shop/shifts/shiftRecord.ts';
import {
  cashInSplit,
  isTakenOff,
  type SalesRow,
  shiftSalesRows,
  storedDifference,
} from '../../../../rules/shop/shifts/shiftTakings.ts';
import { useDates, useMoney } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Tape, type TapeLine } from '../../../frame/pages/Tape.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { Badge } from '../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { Difference } from '../figures/Difference.tsx';
import { ShiftTakingsCard } from '../figures/ShiftTakingsCard.tsx';
import { SALES_ROW_LABEL } from '../salesRowLabels.ts';
import { isClosed } from './shiftRows.ts';

const NOTHING = '—';
const DIFFERENCE = {
  exact: { look: 'good', badge: null },
  short: { look: 'bad', badge: { kind: 'danger', key: 'shift.shortLabel' } },
  over: { look: 'warn', badge: { kind: 'warning', key: 'shift.overLabel' } },
} as const;

const signOf = (row: SalesRow): TapeLine['sign'] => {
  if (isTakenOff(row)) return '−';
  return row.kind === 'gross' ? undefined : row.kind === 'net' ? '=' : '+';
};

/** The report that is printed when a shift is closed, for any shift of the list. */
export function ShiftReport({ shift }: { readonly shift: ListedShift }) {
  const { t } = useLanguage();
  const { formatMoney, getMoneyDecimals } = useMoney();
  const { formatDateTime } = useDates();
  const decimals = getMoneyDecimals();
  const { figures } = shift;
  const { cashIn, dueCash } = cashInSplit(figures, decimals);
  const closed = isClosed(shift);
  const difference = storedDifference(shift.difference, decimals);
  const { look, badge } = DIFFERENCE[difference.kind];
  const line = (label: string, amount: number): TapeLine => ({ label, amount: formatMoney(amount) });
  return (
    <div className="shift-report">
      <h3>{t('shift.shiftReportUpper')}</h3>
      <dl>
        <dt>{t('shift.shiftNumberLabel')}</dt>
        <dd>{String(shift.shiftNumber ?? NOTHING)}</dd>
        <dt>{t('shift.shiftOpened')}</dt>
        <dd>
          {shift.openedBy || NOTHING} <small>{formatDateTime(shift.openedAt)}</small>
        </dd>
        <dt>{t('shift.shiftClosed')}</dt>
        <dd>{closed ? formatDateTime(shift.closedAt) : <Badge kind="warning">{t('shift.stillOpen')}</Badge>}</dd>
      </dl>
      <Sheet title={t('shift.cashDrawer')} flush>
        <Tape
          lines={[
            line(t('shift.startingCash'), shift.cashOnStart),
            line(t('shift.cashPayments'), figures.totalCashPayment),
            line(t('shift.cashRefunds'), figures.totalCashRefund),
            line(t('shift.paidIn'), cashIn),
            ...(dueCash > 0 ? [line(t('shift.dueCollectedCash'), dueCash)] : []),
            line(t('shift.paidOut'), figures.totalCashOut),
            { ...line(t('shift.expectedCashAmount'), figures.totalExpectedCashAmount), sign: '=' },
            {
              label: t('shift.actualCashAmount'),
              amount: closed ? formatMoney(shift.cashOnEnd) : NOTHING,
              strong: true,
            },
          ]}
        />
        {closed && (
          <p className={`differs ${look}`}>
            <span>{t('shift.difference')}</span>
            {badge && <Badge kind={badge.kind}>{t(badge.key)}</Badge>}
            <b>
              <Difference difference={difference} />
            </b>
          </p>
        )}
      </Sheet>
      <Sheet title={t('shift.salesSummary')} flush>
        <Tape
          lines={shiftSalesRows(figures, decimals).map((row) => ({
            label: t(SALES_ROW_LABEL[row.kind]),
            amount: formatMoney(Math.abs(row.amount)),
            sign: signOf(row),
          }))}
        />
      </Sheet>
      {figures.paymentTypeSummary.length > 0 && <ShiftTakingsCard figures={figures} title={t('shift.paymentsByType')} />}
      {figures.movements.length > 0 && (
        <Sheet title={t('shift.payInPayOut')} flush>
          <table className="data-table moves">
            <thead>
              <tr>
                <th scope="col">{t('shift.time')}</th>
                <th scope="col">{t('columns.type')}</th>
                <th scope="col" className="n">
                  {t('shift.amount')}
                </th>
              </tr>
            </thead>
            <tbody>
              {figures.movements.map(({ uuid, isIn, paymentDate, amount }, at) => (
                <tr key={uuid || at}>
                  <td>{formatDateTime(paymentDate)}</td>
                  <td>
                    <b className={isIn ? 'good' : 'bad'}>{t(isIn ? 'shift.payIn' : 'shift.payOut')}</b>
                  </td>
                  <td className="n">
                    <Money amount={formatMoney(amount)} />
                  </td>
                </tr>
              ))}
            </tbody>
          </table>
        </Sheet>
      )}
    </div>
  );
}
