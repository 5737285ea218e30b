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
    badge.current.classList.remove('bump');
    badge.current.getBoundingClientRect(); // without a look at the page in between, a jump that still runs would just go on
    badge.current.classList.add('bump');
  }, [count, jumps]);

  return (
    count > 0 && (
      <span ref={badge} className={classNames('count', red && 'red')}>
        {text}
      </span>
    )
  );
}
