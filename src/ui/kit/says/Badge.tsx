import type { ReactNode } from 'react';
import { classNames } from '../base/classNames.ts';

export interface BadgeProps {
  readonly kind: 'success' | 'warning' | 'info' | 'danger' | 'muted';
  /** The state in a word; its colour only repeats it. */
  readonly children: ReactNode;
}

export function Badge({ kind, children }: BadgeProps) {
  return <span className={classNames('badge', kind === 'muted' ? kind : `badge-${kind}`)}>{children}</span>;
}
