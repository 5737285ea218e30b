import { useLayoutEffect, useRef } from 'react';
import { classNames } from '../base/classNames.ts';

export interface CountProps {
  /** Nothing is shown at 0. */
  readonly count: number;
  /** The shown text, when it isn't the plain number: "99+". */
  readonly text?: string;
  /** For things that need somebody's attention. */
  readonly red?: boolean;
  /** The number jumps when it grows, to confirm the last press. */
  readonly jumps?: boolean;
}

export function Count({ count, text = String(count), red, jumps = false }: CountProps) {
  const badge = useRef<HTMLSpanElement>(null);
  const last = useRef(count);

  useLayoutEffect(() => {
    const grown = count > last.current;
    last.current = count;
    if (!jumps || !grown || !badge.current) return;
    // Two classes with the same animation take turns, which restarts a running one without measuring the page.
    const { classList } = badge.current;
    if (classList.replace('bump', 'bump-again')) return;
    classList.remove('bump-again');
    classList.add('bump');
  }, [count, jumps]);

  return (
    count > 0 && (
      <span ref={badge} className={classNames('count', red && 'red')}>
        {text}
      </span>
    )
  );
}
