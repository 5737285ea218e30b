// Everything in the program that a lock disables, and the lock above it.

import { type ReactNode, type SyntheticEvent, useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import { makeDead } from './browser/makeDead.ts';

export interface LockableProps {
  readonly locked: boolean;
  /** The element above the program while it is locked. It has to take the focus itself. */
  readonly lock: ReactNode;
  readonly children: ReactNode;
}

export function Lockable({ locked, lock, children }: LockableProps) {
  return (
    <>
      <Lockee locked={locked}>{children}</Lockee>
      {locked &&
        // At the end of the page, so that open dialogs and menus ignore a click on the lock instead of closing. `aria-live`, because an
        // open dialog hides everything around it from screen readers, except for live regions.
        createPortal(
          // biome-ignore lint/a11y/noStaticElementInteractions: it handles key events only to stop them from going further
          <div className="lock" aria-live="off" onKeyDown={keepToItself} onKeyUp={keepToItself}>
            {lock}
          </div>,
          document.body,
        )}
    </>
  );
}

const keepToItself = (event: SyntheticEvent) => event.stopPropagation(); // Escape would close the dialog below

/** Stands before the lock, so that its effect runs before the lock's field takes the focus. */
function Lockee({ locked, children }: Omit<LockableProps, 'lock'>) {
  const tree = useRef<HTMLDivElement>(null);
  const revive = useRef<(() => void) | null>(null); // null while nothing is locked

  useLayoutEffect(() => {
    if (locked && tree.current) revive.current ??= makeDead([tree.current]);
    if (locked) return;
    revive.current?.();
    revive.current = null;
  }, [locked]);

  return (
    <div className="lockee" ref={tree}>
      {children}
    </div>
  );
}
