import './money.css';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { type KeyFigure, KeyFigures } from '../../../frame/pages/KeyFigures.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Tape } from '../../../frame/pages/Tape.tsx';
import { useAfter } from '../../../kit/base/useAfter.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { MoneyText } from '../../../kit/data/MoneyText.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { ProfitFigures } from './profitFigures.ts';

export interface ProfitOverviewProps {
  /** Null until they came for the first time. */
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
        <div className="two profit">
          {shown.walk.length > 0 && (
            <Sheet title={t('reports.profitAndLoss')} flush>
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
          {shown.totals.length > 0 && <Totals totals={shown.totals} />}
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
    ...(figures.margin === null ? [] : [{ label: margin, figure: `${figures.margin.toFixed(1)}%` }]),
  ];
}

function Totals({ totals }: Pick<ProfitFigures, 'totals'>) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  return (
    <Sheet title={t('reports.plOverview')}>
      <dl className="sums">
        {totals.map(({ key, amount, isCount, hint }) => (
          <div key={key} className={hint && 'explained'}>
            <dt>{t(key)}</dt>
            <dd>{isCount ? amount : <Money amount={formatMoney(amount)} />}</dd>
            {hint && <small>{t(hint)}</small>}
          </div>
        ))}
      </dl>
    </Sheet>
  );
}

/** What somebody may look for in the sum above, and why it isn't there. */
function Notes({ figures: { taxCollected, credit, hasTaxNote } }: { readonly figures: ProfitFigures }) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  if (!hasTaxNote && credit <= 0) return null;
  const line = (key: 'reports.plGstCollected' | 'reports.plOfWhichCredit', value: number) => {
    const amount = formatMoney(value);
    return (
      <>
        <MoneyText text={t(key, { amount })} amount={amount} />
        {' · '}
      </>
    );
  };
  return (
    <p className="note">
      {taxCollected !== null && line('reports.plGstCollected', taxCollected)}
      {credit > 0 && line('reports.plOfWhichCredit', credit)}
      <i>{t('reports.plInfoNotInTotal')}</i>
    </p>
  );
}
