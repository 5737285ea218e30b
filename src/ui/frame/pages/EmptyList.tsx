import { EmptyState } from '../../kit/empty/EmptyState.tsx';
import { RetryButton } from './RetryButton.tsx';

export interface EmptyListProps {
  /** The text when the list is empty. */
  readonly none: string;
  /** The text when the list could not be loaded; false when it was. */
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
