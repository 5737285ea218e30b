import { Placeholder, times, Words } from './Placeholder.tsx';
import { SkeletonBlock } from './SkeletonBlock.tsx';

export interface DetailSkeletonProps {
  readonly rows?: number;
  readonly showHeader?: boolean;
}

/** The placeholder of a single record. */
export function DetailSkeleton({ rows = 6, showHeader = true }: DetailSkeletonProps) {
  return (
    <Placeholder className="detail-skeleton">
      {showHeader && (
        <header>
          <SkeletonBlock className="round" width={48} height={48} />
          <div>
            <SkeletonBlock width="40%" height={18} />
            <SkeletonBlock width="25%" height={12} />
          </div>
        </header>
      )}
      {times(rows, (at) => (
        <div key={at} className="pair">
          <Words from={50} to={80} height={12} />
          <Words from={40} to={80} />
        </div>
      ))}
    </Placeholder>
  );
}
