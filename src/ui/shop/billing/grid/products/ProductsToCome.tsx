import { useAfter } from '../../../../kit/base/useAfter.tsx';
import { Placeholder, times } from '../../../../kit/skeletons/Placeholder.tsx';
import { SkeletonBlock } from '../../../../kit/skeletons/SkeletonBlock.tsx';

/** Shown instead of the products while they are read for the first time. */
export function ProductsToCome() {
  const isSlow = useAfter(true);
  return (
    isSlow && (
      <Placeholder className="products-to-come">
        <div className="product-grid">
          <div className="shelf">
            {times(12, (at) => (
              <SkeletonBlock key={at} height={132} />
            ))}
          </div>
        </div>
      </Placeholder>
    )
  );
}
