import { classNames } from '../../kit/base/classNames.ts';
import { Money } from '../../kit/data/Money.tsx';

export interface TapeLine {
  readonly label: string;
  /** As the formatter wrote it, without the sign. */
  readonly amount: string;
  /** What the line does to the sum; left out for the first amount. */
  readonly sign?: '+' | '−' | '=' | undefined;
  /** Emphasises the line; results are always emphasised. */
  readonly strong?: boolean;
  /** For the shop's profit. */
  readonly earned?: boolean;
}

/** A calculation, laid out as on paper. */
export function Tape({ lines }: { readonly lines: readonly TapeLine[] }) {
  return (
    <ul className="tape">
      {lines.map(({ label, amount, sign, strong = sign === '=', earned }) => (
        <li key={label} className={classNames(sign === '−' && 'less', strong && 'eq', earned && 'earned')}>
          <i>{sign}</i>
          <span>{label}</span>
          <Money amount={amount} />
        </li>
      ))}
    </ul>
  );
}
