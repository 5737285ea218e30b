import { useLayoutEffect, useRef } from 'react';
import { Button, type ButtonProps } from '../../kit/buttons/Button.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

export interface RetryButtonProps extends Pick<ButtonProps, 'kind' | 'size'> {
  readonly onRetry: () => void;
}

/**
 * Loads again what has failed to load. The button disappears when it is pressed, so the focus moves to the heading, as on a page that was
 * just opened.
 */
export function RetryButton({ onRetry, ...look }: RetryButtonProps) {
  const { t } = useLanguage();
  const button = useRef<HTMLButtonElement>(null);
  useLayoutEffect(() => {
    const pressed = button.current;
    return () => {
      if (document.activeElement === pressed) pressed?.closest('main')?.querySelector<HTMLElement>('h1 [tabindex]')?.focus();
    };
  }, []);
  return (
    <Button {...look} ref={button} onClick={onRetry}>
      {t('catalog.retry')}
    </Button>
  );
}
