import { useMemo } from 'react';
import { BillPermission } from '../../../../rules/session/billRights.ts';
import { loyaltyFiguresOf } from '../../../../rules/shop/reports/profitView.ts';
import { MoneyText } from '../../../kit/data/MoneyText.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { ReportInfoPopover } from '../frame/ReportInfoPopover.tsx';
import { infoKeysOf } from '../frame/reportInfo.ts';
import { useReport } from '../frame/useReport.tsx';
import { goodsColumns, goodsTotals, readGoodsReport } from './goodsReport.ts';

const REPORTS = { salesByItem: 'SalesByItem', salesByCategory: 'SalesByCategory' } as const;

/** What the reports of sales by product and by category share. */
export function useGoodsReport(screen: keyof typeof REPORTS) {
  const { t } = useLanguage();
  const report = useReport(REPORTS[screen], readGoodsReport, { businessFilterKey: screen });
  const canViewCost = useAuth().hasPermission(BillPermission.COST_VIEW);
  const { view, money } = report;
  const loyalty = loyaltyFiguresOf(view.answer.loyalty, money.getMoneyDecimals());
  const hasLoyalty = canViewCost && loyalty?.shown === true;
  const ofSeveral = view.origin.businesses !== null;
  const { columns, breakdown } = useMemo(() => {
    const rights = { canViewCost, hasLoyalty };
    return { columns: goodsColumns(screen, ofSeveral, rights), breakdown: goodsTotals(rights) };
  }, [screen, ofSeveral, canViewCost, hasLoyalty]);
  const redeemed = money.formatMoney(loyalty?.net);
  return {
    report,
    columns,
    breakdown,
    how: <ReportInfoPopover screen={screen} fields={infoKeysOf(columns)} showLoyalty={hasLoyalty} />,
    notes: hasLoyalty && (
      <p className="note">
        <MoneyText text={t('reports.loyaltySeePl', { amount: redeemed })} amount={redeemed} />
      </p>
    ),
  };
}
