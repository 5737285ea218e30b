import { type CSSProperties, useState } from 'react';

export interface GoodsLook {
  /** Its address; without one the shape is drawn, and while it can't be loaded. */
  readonly photo?: string | undefined;
  readonly shape: 'square' | 'circle' | 'hexagon' | 'sun';
  readonly colour: string;
  /** One or two, in the shape. */
  readonly letters?: string | undefined;
}

/** The name stands beside it, so it has none itself. */
export function GoodsPicture({ photo, shape, colour, letters }: GoodsLook) {
  const [lost, setLost] = useState(''); // it isn't asked for again while the picture stands
  if (photo && photo !== lost) {
    return (
      <img className="pic" src={photo} alt="" loading="lazy" decoding="async" draggable={false} onError={() => setLost(photo)} />
    );
  }
  const style: CSSProperties & Record<'--c', string> = { '--c': colour };
  return (
    <span className={`shape ${shape}`} style={style} aria-hidden="true">
      {letters}
    </span>
  );
}
