import { useLayoutEffect, useRef } from 'react';
import { classNames } from '../base/classNames.ts';

export interface CountProps {
  /** Nothing is shown at 0. */
  readonly count: number;
  /** How it reads, when not as the plain number: "99+". */
  readonly text?: string;
  /** Something waits for somebody. */
  readonly red?: boolean;
  /** It jumps when it grows, so that the eye sees that the last press was heard. */
  readonly jumps?: boolean;
}

export function Count({ count, text = String(count), red, jumps = false }: CountProps) {
  const badge = useRef<HTMLSpanElement>(null);
  const last = useRef(count);

  useLayoutEffect(() => {
    const grown = count > last.current;
    last.current = count;
    if (!jumps || !grown || !badge.current) return;
    // The same jump under two names, in turn: one that still runs begins again, and nobody has to measure the page for it.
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
