import { Placeholder, times, Words } from './Placeholder.tsx';
import { SkeletonBlock } from './SkeletonBlock.tsx';

export function FormSkeleton({ fields = 6 }: { readonly fields?: number }) {
  return (
    <Placeholder className="form-skeleton">
      {times(fields, (at) => (
        <div key={at}>
          <Words from={80} to={140} unit="px" height={12} />
          <SkeletonBlock width="100%" height={36} />
        </div>
      ))}
      <SkeletonBlock width={120} height={40} />
    </Placeholder>
  );
}
