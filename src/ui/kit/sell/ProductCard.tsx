import { type CSSProperties, type MouseEvent, memo, type ReactNode } from 'react';
import { classNames } from '../base/classNames.ts';
import { MoneyFigure } from '../data/MoneyFigure.tsx';
import { type GoodsLook, GoodsPicture } from './GoodsPicture.tsx';

const SIZES = { small: 'sm', medium: undefined, large: 'lg' } as const;

export interface ProductCardProps extends GoodsLook {
  /** Passed to `onPress`, so that all cards can share one function. */
  readonly id: string;
  readonly onPress: (id: string, event: MouseEvent<HTMLButtonElement>) => void;
  readonly name: string;
  /** In the shop's second language. */
  readonly localName?: string | undefined;
  readonly price?: string | undefined;
  /** A StockBadge. */
  readonly stock?: ReactNode;
  readonly code?: string | undefined;
  /** The discount, such as "10%". */
  readonly discount?: string | undefined;
  /** How many are on the bill already. */
  readonly inCart?: string | undefined;
  /** The colour of the product's category, shown along the bottom. */
  readonly categoryColour?: string | undefined;
  readonly size?: keyof typeof SIZES;
  readonly withPicture?: boolean;
}

/** A product to tap. Memoized, because a grid has 120 of them and more. */
export const ProductCard = memo(function ProductCard({
  id,
  onPress,
  name,
  localName,
  price,
  stock,
  code,
  discount,
  inCart,
  categoryColour,
  size = 'medium',
  withPicture = true,
  ...look
}: ProductCardProps) {
  const style: CSSProperties & Record<'--cat', string | undefined> = { '--cat': categoryColour };
  return (
    <button
      type="button"
      className={classNames('raised card', SIZES[size], !withPicture && 'wordy')}
      style={style}
      onClick={(event) => onPress(id, event)}
    >
      <span className="face">
        {withPicture && (
          <span className="img">
            <GoodsPicture {...look} />
          </span>
        )}
        <span className="nm" dir="auto" title={name}>
          {name}
        </span>
      </span>
      {(discount || inCart) && (
        <span className="badges">
          {discount && <b className="off">{discount}</b>}
          {inCart && <b className="qty">{inCart}</b>}
        </span>
      )}
      {localName && (
        <span className="ln cut" dir="auto">
          {localName}
        </span>
      )}
      {price && (
        <span className="pr">
          <MoneyFigure amount={price} inButton />
        </span>
      )}
      {stock}
      {code && <span className="cd cut">{code}</span>}
    </button>
  );
});
