import './money.css';
import { groupDigits } from '../../../base/numbers/digits.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { type KeyFigure, KeyFigures } from '../../../frame/pages/KeyFigures.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Tape } from '../../../frame/pages/Tape.tsx';
import { useAfter } from '../../../kit/base/useAfter.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { MoneyText } from '../../../kit/data/MoneyText.tsx';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { marginText } from '../frame/profitCells.ts';
import { type ProfitFigures, REFUND_TOTAL, SALES_TOTAL } from './profitFigures.ts';

export interface ProfitOverviewProps {
  /** Null until they have loaded for the first time. */
  readonly figures: ProfitFigures | null;
  readonly isLoading: boolean;
}

export function ProfitOverview({ figures, isLoading }: ProfitOverviewProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const isSlow = useAfter(isLoading);
  const shown = isSlow ? null : figures;
  const ink = useInk(shown);
  return (
    <>
      {ink.length > 0 && <KeyFigures label={t('reports.plOverview')} figures={ink} />}
      {shown && shown.walk.length + shown.totals.length > 0 && (
        <div className="two uneven">
          {shown.walk.length > 0 && (
            <Sheet title={t('reports.profit')} note={t('dashboard.revenueCostSummary')} flush>
              <Tape
                lines={shown.walk.map(({ key, infoKey, amount, ...line }) => ({
                  ...line,
                  label: t(key),
                  amount: formatMoney(amount),
                  earned: infoKey === 'profit' && amount >= 0,
                }))}
              />
            </Sheet>
          )}
          {shown.totals.length > 0 && <Totals figures={shown} />}
        </div>
      )}
      {shown && <Notes figures={shown} />}
    </>
  );
}

function useInk(figures: ProfitFigures | null): readonly KeyFigure[] {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const [sales, profit, margin] = [t('reports.salesExGst'), t('reports.profit'), t('reports.margin')];
  if (figures === null) return [sales, profit, margin].map((label) => ({ label, figure: null }));
  const [first] = figures.walk;
  return [
    ...(first ? [{ label: sales, figure: formatMoney(first.amount) }] : []),
    ...(figures.profit === null
      ? []
      : [{ label: profit, figure: formatMoney(figures.profit), tone: figures.profit < 0 ? 'owed' : 'earned' } as const]),
    ...(figures.margin === null ? [] : [{ label: margin, figure: marginText(figures.margin) }]),
  ];
}

function Totals({ figures: { totals, credit } }: { readonly figures: ProfitFigures }) {
  const { t } = useLanguage();
  const { formatMoney, digitGroups } = useMoney();
  return (
    <Sheet title={t('reports.sales')}>
      <dl className="profitSums">
        {totals.map(({ key, field, amount, isCount }) => (
          <div key={key}>
            <dt>{t(key)}</dt>
            <dd>{isCount ? groupDigits(String(amount), digitGroups()) : <Money amount={formatMoney(amount)} />}</dd>
            {field === SALES_TOTAL && credit > 0 && (
              <small>
                <AmountIn textKey="reports.plOfWhichCredit" amount={credit} />
              </small>
            )}
          </div>
        ))}
      </dl>
      {totals.some(({ field }) => field === REFUND_TOTAL) && <p>{t('reports.refundHint')}</p>}
    </Sheet>
  );
}

/** Amounts that are in none of the sums above. Credit is named only when the total sales, which include it, are not shown. */
function Notes({ figures: { taxCollected, credit, hasTaxNote, totals } }: { readonly figures: ProfitFigures }) {
  const { t } = useLanguage();
  const isCreditLeft = credit > 0 && !totals.some(({ field }) => field === SALES_TOTAL);
  if (!hasTaxNote && !isCreditLeft) return null;
  return (
    <p className="note">
      {taxCollected !== null && (
        <>
          <AmountIn textKey="reports.plGstCollected" amount={taxCollected} />
          {' · '}
        </>
      )}
      {isCreditLeft && (
        <>
          <AmountIn textKey="reports.plOfWhichCredit" amount={credit} />
          {' · '}
        </>
      )}
      <i>{t('reports.plInfoNotInTotal')}</i>
    </p>
  );
}

function AmountIn({ textKey, amount }: { readonly textKey: TextKey; readonly amount: number }) {
  const { t } = useLanguage();
  const money = useMoney().formatMoney(amount);
  return <MoneyText text={t(textKey, { amount: money })} amount={money} />;
}
