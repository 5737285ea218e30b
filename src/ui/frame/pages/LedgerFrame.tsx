import { type ReactNode, useLayoutEffect, useRef } from 'react';

export interface LedgerFrameProps {
  /** Who it is, what is owed, and what can be done. */
  readonly side: ReactNode;
  /** What went to and fro, the latest last. */
  readonly children: ReactNode;
  /** Changes when something was added: the latest comes into sight. Null for what is read from its top. */
  readonly entries: number | null;
  /** Money given and taken: one button each; nothing where neither may be done. */
  readonly buttons: ReactNode;
}

/** What went to and fro with one person, like a talk. */
export function LedgerFrame({ side, children, entries, buttons }: LedgerFrameProps) {
  const lines = useRef<HTMLElement>(null);
  useLayoutEffect(() => {
    const { current: box } = lines;
    if (!box) return;
    if (entries !== null) return stayAtEnd(box);
    box.scrollTo({ top: 0, behavior: 'instant' }); // newer browsers return a promise, which React would call to clean up
    return;
  }, [entries]);
  return (
    <div className="ledger">
      <aside className="side">{side}</aside>
      <section className="talk">
        {/* Seen below the lines, but reached before them: an account may have hundreds. */}
        {buttons && <footer className="bar-end">{buttons}</footer>}
        <section className="lines" ref={lines} tabIndex={entries === null ? 0 : undefined}>
          <div>{children}</div>
        </section>
      </section>
    </div>
  );
}

const NEAR_PX = 8;

/** Also when letters arrive late or the window is made smaller; until somebody scrolls up. */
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
