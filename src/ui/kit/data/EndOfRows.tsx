import { type ReactNode, useEffect, useRef } from 'react';

export interface EndOfRowsProps {
  /** Those above: with new ones the end is another, and may be in sight again. */
  readonly rows: readonly unknown[] | null;
  /** The last rows come into sight, or were never out of it. Undefined when there are no more. */
  readonly onSeen: (() => void) | undefined;
  /** That more are on their way, or that these were all. */
  readonly children?: ReactNode;
}

const AHEAD = '200px'; // the next rows are there before somebody has read these

/** For a list that grows while it is read, in place of a Pager. */
export function EndOfRows({ rows, onSeen, children }: EndOfRowsProps) {
  const end = useRef<HTMLParagraphElement>(null);
  const seen = useRef(onSeen);
  useEffect(() => {
    seen.current = onSeen;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new look begins with new rows
  useEffect(() => {
    const { current: line } = end;
    if (!line) return;
    // Of a quick hand it tells at once that the end had left and has come back: the last look holds.
    const watch = new IntersectionObserver((looks) => looks.at(-1)?.isIntersecting && seen.current?.(), {
      root: line.closest('.body'),
      rootMargin: AHEAD,
    });
    watch.observe(line);
    return () => watch.disconnect();
  }, [rows]);
  return (
    <p className="end-of-rows" role="status" ref={end}>
      {children}
    </p>
  );
}
