// Whoever works through a list by keyboard opens one after the other. Closed again, the focus goes back to the row that was opened; when that
// row has left the list meanwhile, because its customer isn't late any more, to the one that took its place.

import { type MouseEvent, type RefObject, useMemo, useRef } from 'react';

export interface WayBack {
  /** Of what holds the table. */
  readonly list: RefObject<HTMLDivElement | null>;
  readonly notePress: (event: MouseEvent) => void;
  /** Found when it is asked for. */
  readonly back: RefObject<HTMLElement | null>;
}

export function useWayBack(): WayBack {
  const list = useRef<HTMLDivElement>(null);
  return useMemo(() => {
    const keys = () => [...(list.current?.querySelectorAll<HTMLElement>('tbody .view') ?? [])];
    let opened = 0;
    let key: HTMLElement | undefined;
    return {
      list,
      notePress({ target }) {
        const row = target instanceof Element ? target.closest('tbody tr') : null;
        if (!row) return;
        opened = keys().findIndex((one) => row.contains(one));
        key = keys()[opened];
      },
      back: {
        get current() {
          if (key?.isConnected) return key;
          const left = keys();
          return (
            left[Math.min(opened, left.length - 1)] ?? list.current?.querySelector<HTMLElement>('[aria-pressed="true"]') ?? null
          );
        },
      },
    };
  }, []);
}
