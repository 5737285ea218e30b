import { useMemo } from 'react';
import { ControlledToast } from '../../kit/over/ControlledToast.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { Outcome } from './outcome.ts';

export interface OutcomeToastProps {
  readonly outcome: Outcome | null;
  readonly onClose: () => void;
}

export function OutcomeToast({ outcome, onClose }: OutcomeToastProps) {
  const { t } = useLanguage();
  const toast = useMemo(() => {
    if (!outcome) return null;
    const { isSaved, text } = outcome;
    return { type: isSaved ? 'success' : 'error', message: typeof text === 'string' ? t(text) : text.words };
  }, [outcome, t]);
  return <ControlledToast toast={toast} onClose={onClose} />;
}
