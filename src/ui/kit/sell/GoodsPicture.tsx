import type { CSSProperties } from 'react';

export interface GoodsLook {
  /** Its address; without one the shape is drawn. */
  readonly photo?: string | undefined;
  readonly shape: 'square' | 'circle' | 'hexagon' | 'sun';
  readonly colour: string;
  /** One or two, in the shape. */
  readonly letters?: string | undefined;
}

export interface GoodsPictureProps extends GoodsLook {
  readonly onFail?: (() => void) | undefined;
}

/** The name stands beside it, so it has none itself. */
export function GoodsPicture({ photo, shape, colour, letters, onFail }: GoodsPictureProps) {
  if (photo) return <img className="pic" src={photo} alt="" loading="lazy" decoding="async" draggable={false} onError={onFail} />;
  const style: CSSProperties & Record<'--c', string> = { '--c': colour };
  return (
    <span className={`shape ${shape}`} style={style} aria-hidden="true">
      {letters}
    </span>
  );
}
