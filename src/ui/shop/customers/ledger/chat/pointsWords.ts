// The changes of a customer's points in words. The server sends a number for what happened; the sign says whether he got or spent points.

import { cleanSum } from '../../../../../rules/rounding.ts';
import type { PointsRow } from '../../../../../rules/shop/customers/pointsRecord.ts';
import type { TextKey } from '../../../../locales/english/dictionary.ts';

const POINT_DECIMALS = 2;
const EXPIRED = 4;
const ADJUSTED = 5;
const RETURNED = 3;

/** Without trailing zeros. */
export const pointsText = (points: number): string => String(cleanSum(points, POINT_DECIMALS));

export function pointsChange({ points, type }: Pick<PointsRow, 'points' | 'type'>): {
  readonly key: TextKey;
  readonly points: string;
  readonly isMore: boolean;
} {
  const isMore = points >= 0;
  const size = pointsText(Math.abs(points));
  switch (type) {
    case RETURNED:
      return { key: isMore ? 'customers.ptsReturned' : 'customers.ptsRemoved', points: size, isMore };
    case EXPIRED:
      return { key: 'customers.ptsExpired', points: size, isMore: false };
    case ADJUSTED:
      return { key: 'customers.ptsAdjusted', points: `${isMore ? '+' : '−'}${size}`, isMore };
    default:
      return { key: isMore ? 'customers.ptsEarned' : 'customers.ptsUsed', points: size, isMore };
  }
}

/** The number of the bill; "—" without one. */
export const pointsBill = ({ receiptNumber }: PointsRow): string => (receiptNumber === '' ? '—' : `#${receiptNumber}`);
