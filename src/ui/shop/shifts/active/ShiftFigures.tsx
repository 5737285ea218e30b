import type { ShiftSummary } from '../../../../contracts/records.ts';
import { lacksFigures } from '../../../../rules/shop/shifts/shiftTakings.ts';
import { recordsOf } from '../../../../rules/values.ts';
import { useDesktopText } from '../../../base/useDesktopText.tsx';
import { Banner } from '../../../kit/says/Banner.tsx';
import { ShiftTakingsCard } from '../figures/ShiftTakingsCard.tsx';
import { CashMovements } from './CashMovements.tsx';
import { CashSummary } from './CashSummary.tsx';
import { SalesSummary } from './SalesSummary.tsx';

export function ShiftFigures({ summary }: { readonly summary: ShiftSummary | null }) {
  const { say } = useDesktopText();
  if (lacksFigures(summary)) return <Banner>{say('desktop.shiftFiguresMissing')}</Banner>;
  return (
    <div className="two">
      <div className="stack">
        <CashSummary summary={summary} />
        <CashMovements movements={recordsOf(summary?.item)} shiftNo={summary?.sequenceNo} />
      </div>
      <div className="stack">
        <SalesSummary summary={summary} />
        <ShiftTakingsCard summary={summary} />
      </div>
    </div>
  );
}
