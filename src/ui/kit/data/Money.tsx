import type { ReactNode } from 'react';
import { classNames } from '../base/classNames.ts';
import { useDigitGroups } from '../base/digitGroupsContext.tsx';
import { isLongCurrency, type MoneyParts, moneyParts } from './moneyParts.ts';

export interface MoneyProps {
  /** As the formatter wrote it, with or without commas. */
  readonly amount: string;
  readonly className?: string;
}

/** An amount within other text: in a row, a cell or a sentence. For large amounts, or where there is little room, use a MoneyFigure. */
export function Money({ amount, className }: MoneyProps) {
  return <span className={classNames('money', className)}>{drawn(moneyParts(amount, useDigitGroups()))}</span>;
}

export const drawn = ({ sign, currency, groups, decimals, unit }: MoneyParts): ReactNode => (
  <>
    {sign}
    {currency && (
      <span className={isLongCurrency(currency) ? 'cur long' : 'cur'}>
        <bdi>{currency.trim()}</bdi>
        {currency.endsWith(' ') && ' '}
      </span>
    )}
    {groups.slice(0, -1).map((group, at) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: a group is defined by its position alone
      <i key={at} className="dg">
        {group}
      </i>
    ))}
    {groups.at(-1)}
    {decimals && <span className="dec">{decimals}</span>}
    {unit}
  </>
);
