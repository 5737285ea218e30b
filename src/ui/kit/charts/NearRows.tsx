// Laying out ten thousand names takes a page two seconds, and a person reads thirty of them. So the texts of a long chart are drawn in
// blocks, when they come near the visible part; its bars are a single path and are drawn at once.

import { type ReactNode, useEffect, useRef, useState } from 'react';

export interface NearRowsProps {
  readonly count: number;
  readonly rowHeight: number;
  readonly width: number;
  readonly draw: (at: number) => ReactNode;
}

const BLOCK = 50;
const NEAR_PX = 800; // about one screen beyond the visible part

export function NearRows({ count, ...rest }: NearRowsProps) {
  return Array.from({ length: Math.ceil(count / BLOCK) }, (_, block) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a block is defined by its position alone
    <Block key={block} {...rest} from={block * BLOCK} to={Math.min((block + 1) * BLOCK, count)} />
  ));
}

interface BlockProps extends Omit<NearRowsProps, 'count'> {
  readonly from: number;
  readonly to: number;
}

function Block({ from, to, rowHeight, width, draw }: BlockProps) {
  const place = useRef<SVGRectElement>(null);
  const [near, setNear] = useState(from === 0);
  useEffect(() => {
    if (near || !place.current) return;
    const watch = new IntersectionObserver((entries) => entries.some((entry) => entry.isIntersecting) && setNear(true), {
      scrollMargin: `${NEAR_PX}px`,
    });
    watch.observe(place.current);
    return () => watch.disconnect();
  }, [near]);
  if (near) return Array.from({ length: to - from }, (_, at) => draw(from + at));
  return <rect ref={place} y={from * rowHeight} width={width} height={(to - from) * rowHeight} fill="none" />;
}
