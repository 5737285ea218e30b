import { Button } from '../../../kit/buttons/Button.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export interface ReturnBadgeProps {
  readonly seconds: number;
  readonly onGoNow: () => void;
}

/** Tells that the next screen will open by itself, and when. */
export function ReturnBadge({ seconds, onGoNow }: ReturnBadgeProps) {
  const { t } = useLanguage();
  return (
    <aside className="returnBadge">
      <b className="num" aria-hidden="true">
        {seconds}
      </b>
      <span>
        {t('payment.redirectingToBilling')}
        <small>{t(seconds === 1 ? 'payment.inSecond' : 'payment.inSeconds', { count: seconds })}</small>
      </span>
      <Button kind="outline" onClick={onGoNow}>
        {t('payment.goNow')}
      </Button>
    </aside>
  );
}
