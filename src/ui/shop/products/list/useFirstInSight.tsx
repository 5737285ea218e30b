import { useEffect, useState } from 'react';

const IN_SIGHT = 14; // rows of a window of usual height

/**
 * Renders at first only those of the new rows that can be seen, and the rest once these are painted: a page has twice as many, and each costs
 * a millisecond. A list that only got more rows at its end is rendered whole.
 */
export function useFirstInSight<Row>(rows: readonly Row[] | null): readonly Row[] | null {
  const [painted, setPainted] = useState(rows);
  useEffect(() => {
    let timer = 0;
    const frame = requestAnimationFrame(() => {
      timer = window.setTimeout(() => setPainted(rows));
    });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [rows]);
  return rows === painted || rows?.[0] === painted?.[0] ? rows : (rows?.slice(0, IN_SIGHT) ?? null);
}
