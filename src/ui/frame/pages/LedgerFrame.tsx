import { type ReactNode, useLayoutEffect, useRef } from 'react';

export interface LedgerFrameProps {
  /** Who it is, what is owed, and what can be done. */
  readonly side: ReactNode;
  /** What went to and fro, the latest last. */
  readonly children: ReactNode;
  /** Counts up when something was added: the latest comes into sight. */
  readonly entries: number;
  /** Money given and taken: one key each; nothing where neither may be done. */
  readonly keys: ReactNode;
}

/** What went to and fro with one person, like a talk. */
export function LedgerFrame({ side, children, entries, keys }: LedgerFrameProps) {
  const lines = useRef<HTMLElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new entry is what it waits for
  useLayoutEffect(() => {
    lines.current?.scrollTo({ top: lines.current.scrollHeight });
  }, [entries]);
  return (
    <div className="ledger">
      <aside className="side">{side}</aside>
      <section className="talk">
        <section className="lines" ref={lines}>
          {children}
        </section>
        {keys && <footer className="bar-end">{keys}</footer>}
      </section>
    </div>
  );
}
