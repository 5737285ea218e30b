import type { CSSProperties } from 'react';
import { classNames } from '../base/classNames.ts';

export interface SkeletonBlockProps {
  /** In pixels, or as a share: "60%". */
  readonly width?: number | string | undefined;
  readonly height?: number;
  readonly className?: string;
  readonly style?: CSSProperties;
}

export function SkeletonBlock({ width, height = 14, className, style }: SkeletonBlockProps) {
  return <span className={classNames('skeleton', className)} style={{ inlineSize: width, blockSize: height, ...style }} />;
}
