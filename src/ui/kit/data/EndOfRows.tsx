import { type ReactNode, useEffect, useRef } from 'react';

export interface EndOfRowsProps {
  /** The rows above. With new rows, the end is in another place and may be visible again. */
  readonly rows: readonly unknown[] | null;
  /** Called when the last rows become visible, or are visible from the start. Undefined when there are no more rows. */
  readonly onSeen: (() => void) | undefined;
  /** Says that more rows are loading, or that these were all. */
  readonly children?: ReactNode;
}

const AHEAD = '200px'; // the next rows load before the user reaches the end

/** For a list that grows while it is read, in place of a Pager. */
export function EndOfRows({ rows, onSeen, children }: EndOfRowsProps) {
  const end = useRef<HTMLParagraphElement>(null);
  const seen = useRef(onSeen);
  useEffect(() => {
    seen.current = onSeen;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: new rows have to be observed anew
  useEffect(() => {
    const { current: line } = end;
    if (!line) return;
    // After quick scrolling, one call may report that the end has left and come back, so only the last entry counts.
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
