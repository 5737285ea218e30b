import { Placeholder, times } from './Placeholder.tsx';
import { SkeletonBlock } from './SkeletonBlock.tsx';

export interface ToolbarListSkeletonProps {
  readonly count?: number;
  readonly showToolbar?: boolean;
}

/** The placeholder of a list of cards. */
export function ToolbarListSkeleton({ count = 6, showToolbar = true }: ToolbarListSkeletonProps) {
  return (
    <Placeholder className="cards-skeleton">
      {showToolbar && (
        <div className="tools">
          <SkeletonBlock width={200} height={36} />
          <SkeletonBlock className="at-end" width={100} height={12} />
        </div>
      )}
      <ul>
        {times(count, (at) => (
          <li key={at}>
            <div>
              <SkeletonBlock className="round" width={40} height={40} />
              <SkeletonBlock width="70%" />
            </div>
            <SkeletonBlock width="90%" height={10} />
            <SkeletonBlock width="50%" height={10} />
          </li>
        ))}
      </ul>
    </Placeholder>
  );
}
