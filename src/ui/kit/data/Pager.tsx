import { useLayoutEffect, useRef } from 'react';
import { pageNumbers } from './pageNumbers.ts';

export interface PagerProps {
  /** From 1. */
  readonly page: number;
  readonly pages: number;
  readonly onPage: (page: number) => void;
  /** "Showing 1 to 10 of 1284 orders"; read out as the pager's name too. */
  readonly text: string;
  readonly previous: string;
  readonly next: string;
}

export function Pager({ page, pages, onPage, text, previous, next }: PagerProps) {
  const pager = useRef<HTMLElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: on the first and last page a disabled button loses the focus
  useLayoutEffect(() => {
    const isDead = pager.current?.querySelector('button:focus:disabled');
    if (isDead) pager.current?.querySelector<HTMLElement>('[aria-current]')?.focus();
  }, [page, pages]);
  return (
    <nav className="pager" aria-label={text} ref={pager}>
      <span>{text}</span>
      <div>
        <button type="button" disabled={page <= 1} onClick={() => onPage(page - 1)}>
          {previous}
        </button>
        {pageNumbers(page, pages).map((number) => (
          <button key={number} type="button" aria-current={number === page ? 'page' : undefined} onClick={() => onPage(number)}>
            {number}
          </button>
        ))}
        <button type="button" disabled={page >= pages} onClick={() => onPage(page + 1)}>
          {next}
        </button>
      </div>
    </nav>
  );
}
