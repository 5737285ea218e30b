import { Square, Volume2 } from 'lucide-react';
import { type RefObject, useLayoutEffect, useRef } from 'react';
import { Button } from '../../../kit/buttons/Button.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { withoutSign } from '../../../locales/withoutSign.ts';

export interface SpeakingBarProps {
  readonly onStop: () => void;
  /** Gets the focus when the bar disappears while its button has it, such as after the last word. */
  readonly nextFocus: RefObject<HTMLElement | null>;
}

export function SpeakingBar({ onStop, nextFocus }: SpeakingBarProps) {
  const { t } = useLanguage();
  const stop = useRef<HTMLButtonElement>(null);
  useLayoutEffect(() => {
    const key = stop.current;
    return () => {
      if (key === document.activeElement) nextFocus.current?.focus();
    };
  }, [nextFocus]);
  return (
    <p className="speaks">
      <Volume2 />
      <span className="grow">{t('assistant.speaking')}</span>
      <Button kind="outline" size="row" ref={stop} onClick={onStop}>
        <Square />
        {withoutSign(t('assistant.stop'))}
      </Button>
    </p>
  );
}
