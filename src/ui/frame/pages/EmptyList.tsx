import { EmptyState } from '../../kit/empty/EmptyState.tsx';
import { RetryButton } from './RetryButton.tsx';

export interface EmptyListProps {
  /** What is said when nothing is there. */
  readonly none: string;
  /** What is said when it could not be read; false when it could. */
  readonly failed: string | false;
  readonly onRetry: () => void;
  readonly compact?: boolean;
}

/** Why a table has no rows. */
export const EmptyList = ({ none, failed, onRetry, compact = false }: EmptyListProps) => (
  <EmptyState compact={compact} title={failed || none}>
    {failed && <RetryButton kind="outline" onRetry={onRetry} />}
  </EmptyState>
);
