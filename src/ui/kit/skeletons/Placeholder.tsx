// What a page shows of itself while it loads for the first time: grey, in its later layout, and silent but for one word.

import { type ReactNode, useState } from 'react';
import { useBusyWords } from '../base/busyWords.tsx';
import { SkeletonBlock, type SkeletonBlockProps } from './SkeletonBlock.tsx';

export function Placeholder({ className, children }: { readonly className: string; readonly children: ReactNode }) {
  const [, loading] = useBusyWords();
  return (
    <div role="status">
      <span className="tx">{loading}</span>
      <div className={className} aria-hidden="true">
        {children}
      </div>
    </div>
  );
}

export interface WordsProps extends Omit<SkeletonBlockProps, 'width'> {
  readonly from: number;
  readonly to: number;
  readonly unit?: '%' | 'px';
}

/** In place of words: as wide as chance says, so that lines don't look ruled. */
export function Words({ from, to, unit = '%', ...rest }: WordsProps) {
  const [width] = useState(() => Math.round(from + Math.random() * (to - from)));
  return <SkeletonBlock {...rest} width={`${width}${unit}`} />;
}

/** As many as asked for, each with its number as key. */
export const times = (count: number, draw: (at: number) => ReactNode): ReactNode[] =>
  Array.from({ length: count }, (_, at) => draw(at));
