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
    const buttons = () => [...(list.current?.querySelectorAll<HTMLElement>('tbody .view') ?? [])];
    let opened = 0;
    let button: HTMLElement | undefined;
    return {
      list,
      notePress({ target }) {
        const row = target instanceof Element ? target.closest('tbody tr') : null;
        if (!row) return;
        opened = buttons().findIndex((one) => row.contains(one));
        button = buttons()[opened];
      },
      back: {
        get current() {
          if (button?.isConnected) return button;
          const left = buttons();
          return (
            left[Math.min(opened, left.length - 1)] ?? list.current?.querySelector<HTMLElement>('[aria-pressed="true"]') ?? null
          );
        },
      },
    };
  }, []);
}
