import { memo, type ReactNode } from 'react';
import { classNames } from '../base/classNames.ts';
import { CloseButton } from '../buttons/CloseButton.tsx';
import { Money } from '../data/Money.tsx';
import { type GoodsLook, GoodsPicture } from './GoodsPicture.tsx';

/** `quantity` is the number and the price of one. A compact bill shows no details, a comfortable one no `extra`, `tax` and `code`. */
const KINDS = { quantity: 'q', extra: 'm', discount: 'bad d', tax: 'tax m', code: 'cd' } as const;

export interface CartDetail {
  readonly kind: keyof typeof KINDS;
  readonly text: ReactNode;
  readonly amount?: string;
}

export interface CartLineProps {
  /** Passed to `onSelect` and `onRemove`, so that all lines can share the same two functions. */
  readonly id: string;
  /** The line's position on the bill, from 1. An element that finds it by itself saves rendering all lines below a removed one again. */
  readonly number: ReactNode;
  readonly name: string;
  readonly total: string;
  /** Must be the same objects while nothing in the line changes. */
  readonly picture?: GoodsLook | undefined;
  readonly details?: readonly CartDetail[];
  readonly selected?: boolean;
  readonly onSelect: (id: string) => void;
  /** Undefined when the line can't be removed. */
  readonly onRemove?: ((id: string) => void) | undefined;
  readonly removeLabel: string;
}

const NONE: readonly CartDetail[] = [];

/** A line of the bill. Memoized, so that a bill of 300 lines responds as quickly as one of three. */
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
