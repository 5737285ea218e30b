import { classNames } from '../../../../kit/base/classNames.ts';
import { Placeholder } from '../../../../kit/skeletons/Placeholder.tsx';
import { SkeletonBlock } from '../../../../kit/skeletons/SkeletonBlock.tsx';

const SIDES = ['in', 'bill', 'bill'];

/** Placeholders for the entries while they load. */
export function WaitingSlips() {
  return (
    <Placeholder className="slips waiting">
      {SIDES.map((side, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: grey blocks are all alike
        <div key={at} className={classNames('slip', side)}>
          <SkeletonBlock width={32} height={32} />
          <SkeletonBlock width="70%" />
          <SkeletonBlock width={72} height={18} />
          <SkeletonBlock className="below" width="50%" height={12} />
        </div>
      ))}
    </Placeholder>
  );
}
