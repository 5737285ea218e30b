import type { Shift } from '../../../../rules/shop/shifts/shiftRecord.ts';
import { useDesktopText } from '../../../base/useDesktopText.tsx';
import { Banner } from '../../../kit/says/Banner.tsx';
import { ShiftTakingsCard } from '../figures/ShiftTakingsCard.tsx';
import { CashMovements } from './CashMovements.tsx';
import { CashSummary } from './CashSummary.tsx';
import { SalesSummary } from './SalesSummary.tsx';

export function ShiftFigures({ shift: { figures, shiftNumber, cashOnStart } }: { readonly shift: Shift }) {
  const { say } = useDesktopText();
  if (!figures) return <Banner>{say('desktop.shiftFiguresMissing')}</Banner>;
  return (
    <div className="two">
      <div className="stack">
        <CashSummary figures={figures} cashOnStart={cashOnStart} />
        <CashMovements movements={figures.movements} shiftNumber={shiftNumber} />
      </div>
      <div className="stack">
        <SalesSummary figures={figures} />
        <ShiftTakingsCard figures={figures} />
      </div>
    </div>
  );
}
