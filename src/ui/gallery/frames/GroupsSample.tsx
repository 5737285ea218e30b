import { BarChart3, Package, Wallet } from 'lucide-react';
import { OfficeFrame } from '../../frame/office/OfficeFrame.tsx';
import { GroupsFrame } from '../../frame/pages/GroupsFrame.tsx';
import type { SampleProps } from './sample.tsx';

export function GroupsSample({ t, office }: SampleProps) {
  const pages = (...texts: readonly string[]) => texts.map((text) => ({ id: text, text }));
  return (
    <OfficeFrame {...office} title={t.reports}>
      <GroupsFrame
        onOpen={() => office.sidebar.onOpen('report')}
        groups={[
          { id: 'sales', title: t.salesReports, icon: <BarChart3 />, pages: pages(t.dayWise, t.hourly, t.byItem, t.byCategory) },
          { id: 'stock', title: t.stockReports, icon: <Package />, pages: pages(t.stockAlert, t.outOfStock) },
          { id: 'money', title: t.moneyReports, icon: <Wallet />, pages: pages(t.profitLoss, t.taxSummary, t.creditDue) },
        ]}
      />
    </OfficeFrame>
  );
}
