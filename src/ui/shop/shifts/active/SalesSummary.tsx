import type { ShiftFigures } from '../../../../rules/shop/shifts/shiftRecord.ts';
import { isTakenOff, shiftNetSales, shiftSalesRows } from '../../../../rules/shop/shifts/shiftTakings.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Tape } from '../../../frame/pages/Tape.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { SALES_ROW_LABEL } from '../salesRowLabels.ts';

export function SalesSummary({ figures }: { readonly figures: ShiftFigures }) {
  const { t } = useLanguage();
  const { formatMoney, getMoneyDecimals } = useMoney();
  const decimals = getMoneyDecimals();
  const between = shiftSalesRows(figures, decimals).filter(({ kind }) => kind !== 'gross' && kind !== 'net');
  return (
    <Sheet title={t('shift.salesSummary')} flush>
      <dl className="ends-of">
        <div>
          <dt>{t('shift.grossSales')}</dt>
          <dd>
            <Money amount={formatMoney(figures.totalGrossSale)} />
          </dd>
        </div>
        <div>
          <dt>{t('shift.netSales')}</dt>
          <dd>
            <Money amount={formatMoney(shiftNetSales(figures, decimals))} />
          </dd>
        </div>
      </dl>
      <Tape
        lines={between.map((row) => ({
          label: t(SALES_ROW_LABEL[row.kind]),
          amount: formatMoney(Math.abs(row.amount)),
          sign: isTakenOff(row) ? '−' : '+',
        }))}
      />
    </Sheet>
  );
}
