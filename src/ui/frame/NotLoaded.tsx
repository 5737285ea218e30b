import type { Said } from '../base/said.ts';
import { useSaid } from '../base/useSaid.tsx';
import { Button } from '../kit/keys/Button.tsx';
import { ErrorAlert } from '../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../locales/LanguageProvider.tsx';

export interface NotLoadedProps {
  readonly why: Said;
  readonly onRetry: () => void;
}

/** In the place of a form that could not be read. Closed, it is read again: an empty form would be saved over the shop's own. */
export function NotLoaded({ why, onRetry }: NotLoadedProps) {
  const { t } = useLanguage();
  const say = useSaid();
  return (
    <>
      <ErrorAlert onClose={onRetry}>{say(why)}</ErrorAlert>
      <p>
        <Button size="form" onClick={onRetry}>
          {t('catalog.retry')}
        </Button>
      </p>
    </>
  );
}
