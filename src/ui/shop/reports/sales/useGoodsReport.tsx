import { useMemo } from 'react';
import { BillPermission } from '../../../../rules/session/billRights.ts';
import { loyaltyFiguresOf, readLoyaltyTotals } from '../../../../rules/shop/reports/profitView.ts';
import { MoneyText } from '../../../kit/data/MoneyText.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { ReportInfoPopover } from '../frame/ReportInfoPopover.tsx';
import { partOf } from '../frame/reportDesk.ts';
import { infoKeysOf } from '../frame/reportInfo.ts';
import { useReport } from '../frame/useReport.tsx';
import { categoryColumns, goodsTotals, itemColumns } from './goodsColumns.ts';

const REPORTS = {
  salesByItem: { name: 'SalesByItem', columnsOf: itemColumns },
  salesByCategory: { name: 'SalesByCategory', columnsOf: categoryColumns },
} as const;

/** What both reports of sold goods have alike. */
export function useGoodsReport(screen: keyof typeof REPORTS) {
  const { t } = useLanguage();
  const { name, columnsOf } = REPORTS[screen];
  const report = useReport(name, { businessFilterKey: screen });
  const canViewCost = useAuth().hasPermission(BillPermission.COST_VIEW);
  const { view, money } = report;
  const loyalty = loyaltyFiguresOf(readLoyaltyTotals(partOf(view.responseExtra, 'loyalty')), money.getMoneyDecimals());
  const hasLoyalty = canViewCost && loyalty?.shown === true;
  const { columns, breakdown } = useMemo(() => {
    const rights = { canViewCost, hasLoyalty };
    return { columns: columnsOf(rights), breakdown: goodsTotals(rights) };
  }, [columnsOf, canViewCost, hasLoyalty]);
  const redeemed = money.formatMoney(loyalty?.net);
  return {
    report,
    columns,
    breakdown,
    how: <ReportInfoPopover screen={screen} fields={infoKeysOf(columns)} showLoyalty={hasLoyalty} />,
    table: { withBusiness: true },
    notes: hasLoyalty && (
      <p className="note">
        <MoneyText text={t('reports.loyaltySeePl', { amount: redeemed })} amount={redeemed} />
      </p>
    ),
  };
}
