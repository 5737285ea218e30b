// An amount that is never cut off and never wrapped: it is shown in the largest size that fits. The style knows the room and this file the
// width of the figure, so that nothing is measured on the page while a customer waits.

import type { CSSProperties } from 'react';
import { useDigitGroups } from '../base/digitGroupsContext.tsx';
import { drawn } from './Money.tsx';
import { figureWidth, lineWidth, moneyParts } from './moneyParts.ts';

export interface MoneyFigureProps {
  /** As the formatter wrote it, with or without commas. A count ("128") or a share ("24.1%") is fine too. */
  readonly amount: string;
  /** In a button or on a card: in the size of the surrounding text, unless there is too little room. */
  readonly inButton?: boolean;
}

export function MoneyFigure({ amount, inButton }: MoneyFigureProps) {
  const parts = moneyParts(amount, useDigitGroups());
  if (!inButton) {
    return (
      <span className="fig" style={em(figureWidth(parts))}>
        {drawn(parts)}
      </span>
    );
  }
  return (
    <span className="fits">
      <span className="money fit" style={em(lineWidth(parts))}>
        {drawn(parts)}
      </span>
    </span>
  );
}

const em = (width: number): CSSProperties & Record<'--em', string> => ({ '--em': width.toFixed(2) });
