import type { ReactNode } from 'react';
import { CloseButton } from '../buttons/CloseButton.tsx';

export interface ChipProps {
  /** A filter that is on. */
  readonly children: ReactNode;
  readonly onRemove: () => void;
  /** Names the filter too: "Remove: Cash". */
  readonly removeLabel: string;
}

export function Chip({ children, onRemove, removeLabel }: ChipProps) {
  return (
    <span className="chip">
      {children}
      <CloseButton label={removeLabel} onClick={onRemove} />
    </span>
  );
}
