import type { CSSProperties } from 'react';
import { classNames } from '../../../../../kit/base/classNames.ts';

export interface ComesProps {
  readonly className: string | undefined;
  readonly style: CSSProperties;
}

/** For a part of the screen that comes so many milliseconds after the screen; at once where nothing may move. */
export const comesAt = (ms: number, className?: string): ComesProps => ({
  className: classNames('comes', className),
  style: { animationDelay: `${ms}ms` },
});
