import type { CSSProperties } from 'react';
import { classNames } from '../../../../../kit/base/classNames.ts';

export interface ComesProps {
  readonly className: string | undefined;
  readonly style: CSSProperties;
}

/** For a part that appears so many milliseconds after the screen; at once when the system asks for reduced motion. */
export const comesAt = (ms: number, className?: string): ComesProps => ({
  className: classNames('comes', className),
  style: { animationDelay: `${ms}ms` },
});
