import type { CSSProperties, ReactNode } from 'react';
import { classNames } from '../../../../../kit/base/classNames.ts';
import { firstLetters } from '../../../storeLook/initials.ts';
import type { TvSlide } from '../tvSlides.ts';

export interface PhotoProps {
  readonly slide: Pick<TvSlide, 'img' | 'name'>;
  readonly className?: string;
  readonly style?: CSSProperties;
  /** Drawn on top of the photo. */
  readonly children?: ReactNode;
}

/** The photo of a product, or its first letter when there is none. */
export function Photo({ slide: { img, name }, className, style, children }: PhotoProps) {
  return (
    <div className={classNames('photo', className)} style={style}>
      {img === null ? <b>{firstLetters(name, 1)}</b> : <img src={img} alt="" />}
      {children}
    </div>
  );
}
