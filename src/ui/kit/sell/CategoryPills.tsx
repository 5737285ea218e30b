import { useLayoutEffect, useRef, type WheelEvent } from 'react';

export interface CategoryPillsProps<Id extends string | null> {
  /** What is chosen here, for screen readers. */
  readonly label: string;
  readonly categories: readonly { readonly id: Id; readonly text: string }[];
  readonly chosen: Id;
  readonly onChoose: (id: Id) => void;
}

const FADE = 28; // pixels, as in the sheet

/** Categories in one row, which scrolls sideways when it is too long. */
export function CategoryPills<Id extends string | null>({ label, categories, chosen, onChoose }: CategoryPillsProps<Id>) {
  const row = useRef<HTMLElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the chosen pill is found by its attribute
  useLayoutEffect(() => {
    const pill = row.current?.querySelector('[aria-pressed="true"]')?.getBoundingClientRect();
    if (!row.current || !pill) return;
    const seen = row.current.getBoundingClientRect();
    const before = Math.min(0, pill.left - seen.left - FADE);
    const behind = Math.max(0, pill.right - seen.right + FADE);
    row.current.scrollBy({ left: before || behind }); // not scrollIntoView: it would move the page too
  }, [chosen]);

  // Turns the mouse wheel into sideways scrolling, because the row has no scroll bar.
  const turnSideways = ({ deltaX, deltaY, currentTarget }: WheelEvent<HTMLElement>) => {
    if (deltaX !== 0) return;
    const way = getComputedStyle(currentTarget).direction === 'rtl' ? -1 : 1;
    currentTarget.scrollBy({ left: deltaY * way });
  };
  return (
    <nav className="cats" aria-label={label} ref={row} onWheel={turnSideways}>
      {categories.map(({ id, text }) => (
        <button key={id} type="button" className="raised" aria-pressed={id === chosen} onClick={() => onChoose(id)}>
          {text}
        </button>
      ))}
    </nav>
  );
}
