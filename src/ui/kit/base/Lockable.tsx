// All of the program that a lock makes dead: it stays as it is, open dialogs and half-typed fields too, but hears no key and no finger.
// The focus is lost on the way, so it is noted before and given back after.

import { type ReactNode, useLayoutEffect, useRef } from 'react';

export interface LockableProps {
  readonly locked: boolean;
  /** What lies over the rest while it is locked. It has to take the focus itself. */
  readonly lock: ReactNode;
  readonly children: ReactNode;
}

export function Lockable({ locked, lock, children }: LockableProps) {
  return (
    <>
      <Lockee locked={locked}>{children}</Lockee>
      {locked && (
        // Dialogs make all around them silent for screen readers, except what announces itself.
        // biome-ignore lint/a11y/noStaticElementInteractions: it hears the keys of the lock only to end their way here
        <div className="lock" aria-live="off" onKeyDown={keepToItself} onKeyUp={keepToItself}>
          {lock}
        </div>
      )}
    </>
  );
}

const keepToItself = (event: React.SyntheticEvent) => event.stopPropagation(); // Escape would close the dialog below

/** Stands before the lock, so that its effect runs before the lock's field takes the focus. */
function Lockee({ locked, children }: { readonly locked: boolean; readonly children: ReactNode }) {
  const tree = useRef<HTMLDivElement>(null);
  const held = useRef<Element | null>(null);

  useLayoutEffect(() => {
    if (!tree.current) return;
    if (locked) held.current ??= document.activeElement;
    tree.current.inert = locked;
    if (locked) return;
    if (held.current instanceof HTMLElement) held.current.focus({ preventScroll: true });
    held.current = null;
  }, [locked]);

  return (
    <div className="lockee" ref={tree}>
      {children}
    </div>
  );
}
