import { type RefObject, useLayoutEffect, useState } from 'react';

/** Whether the box is taller than wide. */
export function usePortrait(box: RefObject<HTMLElement | null>): boolean {
  const [isPortrait, setPortrait] = useState(false);
  useLayoutEffect(() => {
    const shown = box.current;
    if (!shown) return;
    const measure = () => setPortrait(shown.clientHeight > shown.clientWidth);
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(shown);
    return () => observer.disconnect();
  }, [box]);
  return isPortrait;
}
