import type { ReactElement } from 'react';
import { type Look, Mark } from './looks.tsx';

export interface TipLine {
  readonly name: string;
  readonly look: Look;
  readonly value: string;
}

export const seriesTip = (title: string, lines: readonly TipLine[]): ReactElement => (
  <>
    {title && <b>{title}</b>}
    {lines.map(({ name, look, value }) => (
      <span key={name}>
        <Mark look={look} />
        {name}: <span className="num">{value}</span>
      </span>
    ))}
  </>
);
