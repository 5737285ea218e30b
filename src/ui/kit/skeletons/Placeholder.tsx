// The frame of a page's grey placeholder while it loads for the first time. Screen readers only get the word for "loading".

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

/** Stands for text. The width is random, so that the lines look like text. */
export function Words({ from, to, unit = '%', ...rest }: WordsProps) {
  const [width] = useState(() => Math.round(from + Math.random() * (to - from)));
  return <SkeletonBlock {...rest} width={`${width}${unit}`} />;
}

/** Draws `count` elements; `draw` gets the number of each, to use as its key. */
export const times = (count: number, draw: (at: number) => ReactNode): ReactNode[] =>
  Array.from({ length: count }, (_, at) => draw(at));
