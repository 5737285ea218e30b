import type { ReactElement, ReactNode } from 'react';
import { MoneyFigure } from '../../kit/data/MoneyFigure.tsx';
import { SkeletonBlock } from '../../kit/skeletons/SkeletonBlock.tsx';

const TONES = { earned: 'g', waits: 'o', owed: 'r' } as const;

export interface KeyFigure {
  readonly label: string;
  readonly icon?: ReactElement;
  /** An amount, a count or a share, as the formatter wrote it; null until it is known. */
  readonly figure: string | null;
  readonly tone?: keyof typeof TONES | undefined;
  /** The change, and what it is compared with. */
  readonly note?: ReactNode;
  /** Opens the rows that the figure counts. */
  readonly onOpen?: () => void;
}

/** The dark panel of a page, with its two to five most important figures. */
export function KeyFigures({ label, figures }: { readonly label: string; readonly figures: readonly KeyFigure[] }) {
  return (
    <section className="readout kpis" data-uncovered="whole" aria-label={label}>
      {figures.map(({ label: name, icon, figure, tone, note, onOpen }) => {
        const inside = (
          <>
            <span className="lab">
              {icon}
              {name}
            </span>
            {figure === null ? <SkeletonBlock className="onInk" width={104} height={27} /> : <MoneyFigure amount={figure} />}
            {note && <small>{note}</small>}
          </>
        );
        const look = tone && TONES[tone];
        return onOpen ? (
          <button key={name} type="button" className={look} onClick={onOpen}>
            {inside}
          </button>
        ) : (
          <div key={name} className={look}>
            {inside}
          </div>
        );
      })}
    </section>
  );
}
