// Says that a list is empty and what to do about it. The animation is loaded when a list is empty for the first time; until then, or when
// it can't be loaded, a still picture is shown.

import { FileText } from 'lucide-react';
import { type CSSProperties, type ReactElement, type ReactNode, useEffect, useState } from 'react';
import { classNames } from '../base/classNames.ts';
import type { Animation } from './Animation.tsx';
import type { AnimationData } from './animationData.ts';

export interface EmptyStateProps {
  readonly title?: ReactNode;
  readonly hint?: ReactNode;
  /** The size of the picture in pixels; 160 by default, 80 when `compact`. */
  readonly size?: number;
  readonly compact?: boolean;
  /** Instead of the moving picture. */
  readonly icon?: ReactElement;
  readonly className?: string;
  readonly style?: CSSProperties;
  /** Buttons for a first step, such as adding a record. */
  readonly children?: ReactNode;
}

export function EmptyState({
  title,
  hint,
  compact = false,
  size = compact ? 80 : 160,
  icon,
  className,
  style,
  children,
}: EmptyStateProps) {
  return (
    <div className={classNames('empty', compact && 'compact', className)} role="status" style={style}>
      <i style={{ inlineSize: size }}>{icon ?? <Search />}</i>
      {title && <b>{title}</b>}
      {hint && <p>{hint}</p>}
      {children && <div className="act">{children}</div>}
    </div>
  );
}

interface Player {
  readonly Picture: typeof Animation;
  readonly data: AnimationData;
}

function Search() {
  const [player, setPlayer] = useState<Player | null>(null);
  useEffect(() => {
    let shown = true;
    Promise.all([import('./Animation.tsx'), import('./emptyBills.ts')]).then(
      ([{ Animation: Picture }, { EMPTY_STATE_ANIMATION: data }]) => shown && setPlayer({ Picture, data }),
      (error: unknown) => console.warn('The picture of an empty list did not load.', error),
    );
    return () => {
      shown = false;
    };
  }, []);
  return player ? <player.Picture data={player.data} /> : <FileText />;
}
