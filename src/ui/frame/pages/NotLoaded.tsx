import type { Said } from '../../base/said.ts';
import { useSaid } from '../../base/useSaid.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { RetryButton } from './RetryButton.tsx';
import './parts.css';

export interface NotLoadedProps {
  readonly why: Said;
  readonly onRetry: () => void;
}

/**
 * Replaces a form whose data could not be loaded, since an empty form would be saved over the shop's own settings. Closing the message
 * loads them again.
 */
export function NotLoaded({ why, onRetry }: NotLoadedProps) {
  const say = useSaid();
  return (
    <div className="not-read">
      <ErrorAlert onClose={onRetry}>{say(why)}</ErrorAlert>
      <RetryButton size="form" onRetry={onRetry} />
    </div>
  );
}
