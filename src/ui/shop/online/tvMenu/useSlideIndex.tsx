import { useEffect, useState } from 'react';

/** Moves on to the next slide by itself. After a step by hand, a slide stays for its full time. */
export function useSlideIndex(count: number, seconds: number, paused: boolean) {
  const [chosen, setIndex] = useState(0);
  const index = chosen < count ? chosen : 0;
  const stepBy = (steps: number) => setIndex((index + steps + count) % Math.max(1, count));
  useEffect(() => {
    if (paused || count < 2) return;
    const turn = setTimeout(() => setIndex((index + 1) % count), seconds * 1000);
    return () => clearTimeout(turn);
  }, [index, count, seconds, paused]);
  return [index, stepBy] as const;
}
