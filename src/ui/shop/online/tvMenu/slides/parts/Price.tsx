import type { Scene } from '../scene.ts';

export interface PriceProps {
  readonly scene: Scene;
  /** Writes the currency smaller than the amount, and the old price before or after them. */
  readonly split?: 'was first' | 'was last';
}

export function Price({ scene: { price }, split }: PriceProps) {
  if (!price) return null;
  const was = price.was && <s>{price.was}</s>;
  return (
    <div className="price" dir="ltr">
      {split !== 'was last' && was}
      {split ? (
        <>
          <small>{price.currency}</small>
          <span>{price.amount}</span>
        </>
      ) : (
        <span>{price.price}</span>
      )}
      {split === 'was last' && was}
    </div>
  );
}
