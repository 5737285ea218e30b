import { type ReactNode, useLayoutEffect, useRef } from 'react';

export interface LedgerFrameProps {
  /** The person, the amount owed, and the possible actions. */
  readonly side: ReactNode;
  /** The bills and payments, the latest last. */
  readonly children: ReactNode;
  /** When this number changes, the latest entry is scrolled into view. Null for content that is read from the top. */
  readonly entries: number | null;
  /** One button each for giving and receiving money; empty when the user may do neither. */
  readonly buttons: ReactNode;
}

/** The bills and payments of one person, laid out like a chat. */
export function LedgerFrame({ side, children, entries, buttons }: LedgerFrameProps) {
  const lines = useRef<HTMLElement>(null);
  useLayoutEffect(() => {
    const { current: box } = lines;
    if (!box) return;
    if (entries !== null) return stayAtEnd(box);
    box.scrollTo({ top: 0, behavior: 'instant' }); // not returned: newer browsers give a promise, which React would call
    return;
  }, [entries]);
  return (
    <div className="ledger">
      <aside className="side">{side}</aside>
      <section className="talk">
        {/* Shown below the lines but placed before them in the document, so that Tab doesn't have to pass hundreds of entries. */}
        {buttons && <footer className="bar-end">{buttons}</footer>}
        <section className="lines" ref={lines} tabIndex={entries === null ? 0 : undefined}>
          <div>{children}</div>
        </section>
      </section>
    </div>
  );
}

const NEAR_PX = 8;

/** Keeps the list at its end, also when fonts load late or the window gets smaller, until the user scrolls up. */
function stayAtEnd(box: HTMLElement): () => void {
  let isAtEnd = true;
  const stay = () => isAtEnd && box.scrollTo({ top: box.scrollHeight, behavior: 'instant' });
  const look = () => {
    isAtEnd = box.scrollHeight - box.clientHeight - box.scrollTop < NEAR_PX;
  };
  const sizes = new ResizeObserver(stay);
  for (const sized of [box, ...box.children]) sizes.observe(sized);
  box.addEventListener('scroll', look, { passive: true });
  stay();
  return () => {
    sizes.disconnect();
    box.removeEventListener('scroll', look);
  };
}
