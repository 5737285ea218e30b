import { classNames } from '../../kit/base/classNames.ts';
import { Money } from '../../kit/data/Money.tsx';

export interface TapeLine {
  readonly label: string;
  /** As the formatter wrote it, without the sign. */
  readonly amount: string;
  /** What a line does to the sum; none for the one that it begins with. */
  readonly sign?: '+' | '−' | '=' | undefined;
  /** What somebody looks for; a result always is. */
  readonly strong?: boolean;
  /** What is left for the shop. */
  readonly earned?: boolean;
}

/** A sum as it is added up on paper. */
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
