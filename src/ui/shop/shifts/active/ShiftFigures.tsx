import type { ShiftDetail } from '../../../../contracts/records.ts';
import { figuresMissingOf } from '../../../../rules/shop/shifts/shiftTakings.ts';
import { recordsOf } from '../../../../rules/values.ts';
import { Banner } from '../../../kit/says/Banner.tsx';
import { ShiftTakingsCard } from '../figures/ShiftTakingsCard.tsx';
import { CashMovements } from './CashMovements.tsx';
import { CashSummary } from './CashSummary.tsx';
import { SalesSummary } from './SalesSummary.tsx';

export function ShiftFigures({ summary }: { readonly summary: ShiftDetail | null }) {
  const missing = figuresMissingOf(summary);
  if (missing !== null) return <Banner>{missing}</Banner>;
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
