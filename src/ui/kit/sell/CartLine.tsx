import { memo, type ReactNode } from 'react';
import { classNames } from '../base/classNames.ts';
import { CloseButton } from '../buttons/CloseButton.tsx';
import { Money } from '../data/Money.tsx';
import { type GoodsLook, GoodsPicture } from './GoodsPicture.tsx';

/** `quantity` is how many at which price; a compact bill shows none of them, a comfortable one no `extra`, `tax` and `code`. */
const KINDS = { quantity: 'q', extra: 'm', discount: 'bad d', tax: 'tax m', code: 'cd' } as const;

export interface CartDetail {
  readonly kind: keyof typeof KINDS;
  readonly text: ReactNode;
  readonly amount?: string;
}

export interface CartLineProps {
  /** Handed back when it is pressed, so that all lines can share two functions. */
  readonly id: string;
  /** Its place on the bill, from 1. An element that finds it by itself spares the lines below one that is taken off. */
  readonly number: ReactNode;
  readonly name: string;
  readonly total: string;
  /** The same objects while nothing of the line changes. */
  readonly picture?: GoodsLook | undefined;
  readonly details?: readonly CartDetail[];
  readonly selected?: boolean;
  readonly onSelect: (id: string) => void;
  /** Nobody may take it off without one. */
  readonly onRemove?: ((id: string) => void) | undefined;
  readonly removeLabel: string;
}

const NONE: readonly CartDetail[] = [];

/** A line of the bill. Drawn anew only when something of it changes, so that a bill of 300 lines answers like one of three. */
export const CartLine = memo(function CartLine({
  id,
  number,
  name,
  total,
  picture,
  details = NONE,
  selected,
  onSelect,
  onRemove,
  removeLabel,
}: CartLineProps) {
  return (
    <li className={classNames('cart-item', selected && 'sel')} data-item-id={id} data-uncovered="line">
      <button type="button" className="line" aria-current={selected || undefined} onClick={() => onSelect(id)}>
        {picture && (
          <span className="thumb">
            <GoodsPicture {...picture} />
          </span>
        )}
        <span className="grow">
          <span className="l1">
            <span className="what grow" dir="auto">
              <span className="no">#{number}</span> {name}
            </span>
            <Money className="sum" amount={total} />
          </span>
          {details.map(({ kind, text, amount }, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two of them may read the same
            <span key={at} className={`l2 sp ${KINDS[kind]}`}>
              <span className={kind === 'quantity' ? 'num' : undefined}>{text}</span>
              {amount !== undefined && <Money amount={amount} />}
            </span>
          ))}
        </span>
      </button>
      {onRemove && <CloseButton label={removeLabel} onClick={() => onRemove(id)} />}
    </li>
  );
});
