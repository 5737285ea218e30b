import { type CSSProperties, useState } from 'react';

export interface GoodsLook {
  /** The address of the photo; the shape is shown when there is none or it can't be loaded. */
  readonly photo?: string | undefined;
  readonly shape: 'square' | 'circle' | 'hexagon' | 'sun';
  readonly colour: string;
  /** One or two letters inside the shape. */
  readonly letters?: string | undefined;
}

/** Has no alternative text, because the name stands beside it. */
export function GoodsPicture({ photo, shape, colour, letters }: GoodsLook) {
  const [lost, setLost] = useState(''); // remembered, so that a photo that failed isn't requested again while the component is shown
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
