// Returns the focus when a profile is closed, so that a list can be worked through by keyboard. It goes to the row that was opened or, when
// that has left the list because its customer is no longer overdue, to the row that took its place.

import { type MouseEvent, type RefObject, useMemo, useRef } from 'react';

export interface WayBack {
  /** For the element around the table. */
  readonly list: RefObject<HTMLDivElement | null>;
  readonly notePress: (event: MouseEvent) => void;
  /** Looked up only when it is read. */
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
