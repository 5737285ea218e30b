import type { ReactNode, Ref } from 'react';
import { classNames } from '../base/classNames.ts';

export interface CartLinesProps {
  /** For screen readers. */
  readonly label: string;
  /** `detailed` shows all of a line, `comfort` what matters, `compact` its name and total. */
  readonly density?: 'detailed' | 'comfort' | 'compact';
  /** The scrolling element. */
  readonly ref?: Ref<HTMLOListElement>;
  /** CartLines. */
  readonly children: ReactNode;
}

export function CartLines({ label, density = 'detailed', ref, children }: CartLinesProps) {
  return (
    <ol className={classNames('lines', density !== 'detailed' && density)} aria-label={label} ref={ref}>
      {children}
    </ol>
  );
}
