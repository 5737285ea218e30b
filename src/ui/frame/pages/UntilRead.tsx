import type { ReactNode } from 'react';
import { Button } from '../../kit/keys/Button.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import './parts.css';

export interface UntilReadProps {
  /** `missing`: nothing is stored here, and the server can't be asked. */
  readonly state: 'loading' | 'missing' | 'ready';
  readonly skeleton: ReactNode;
  /** Says what could not be read. */
  readonly failed: string;
  readonly onRetry: () => void;
  readonly children: ReactNode;
}

/** A form that was never read can't be filled in, or what it lacks would be saved over the shop's own. */
export function UntilRead({ state, skeleton, failed, onRetry, children }: UntilReadProps) {
  const { t } = useLanguage();
  if (state === 'loading') return skeleton;
  if (state === 'ready') return children;
  return (
    <div className="not-read">
      <ErrorAlert>{failed}</ErrorAlert>
      <Button size="form" onClick={onRetry}>
        {t('catalog.retry')}
      </Button>
    </div>
  );
}
