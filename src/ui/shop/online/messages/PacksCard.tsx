import { useId } from 'react';
import {
  BEST_VALUE,
  POPULAR,
  packPerMessageText,
  packPriceText,
  type WhatsAppPack,
} from '../../../../rules/shop/online/messageCredits.ts';
import { createBidiIsolate } from '../../../base/numbers/bidi.ts';
import { groupDigits } from '../../../base/numbers/digits.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { RetryButton } from '../../../frame/pages/RetryButton.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { CreditsDesk, CreditsView } from './creditsDesk.ts';

export interface PacksCardProps {
  readonly desk: CreditsDesk;
  readonly view: CreditsView;
}

export function PacksCard({ desk, view: { packs, chosen, isBuying } }: PacksCardProps) {
  const { t, dir } = useLanguage();
  const isolate = createBidiIsolate(() => dir === 'rtl');
  const { digitGroups } = useMoney();
  const name = useId();
  const countOf = ({ messageCount }: WhatsAppPack) => groupDigits(String(messageCount), digitGroups());
  return (
    <Sheet title={t('subscription.rechargePacks')}>
      {packs === null ? (
        <div className="not-read">
          <ErrorAlert>{t('auth.somethingWrongRetry')}</ErrorAlert>
          <RetryButton kind="outline" size="form" onRetry={() => void desk.load()} />
        </div>
      ) : (
        <div className="packs" role="radiogroup" aria-label={t('subscription.rechargePacks')}>
          {packs.map((pack) => {
            const perMessage = packPerMessageText(pack);
            return (
              <label key={pack.whatsAppPackageId} className="rcard">
                <input
                  type="radio"
                  name={name}
                  checked={pack === chosen}
                  disabled={isBuying}
                  onChange={() => desk.choose(pack)}
                />
                {pack.title === POPULAR && <span className="tag">{t('subscription.badgePopular')}</span>}
                {pack.title === BEST_VALUE && <span className="tag">{t('subscription.badgeBestValue')}</span>}
                <b>{countOf(pack)}</b>
                <span>{t('subscription.messagesWord')}</span>
                <strong dir="ltr">{packPriceText(pack)}</strong>
                {perMessage && (
                  <small>
                    <bdi dir="ltr">{perMessage}</bdi> {t('subscription.perMessageLabel')}
                  </small>
                )}
              </label>
            );
          })}
        </div>
      )}
      {chosen && (
        <Button
          kind="next"
          className="buy"
          busy={isBuying}
          busyText={t('subscription.processing')}
          onClick={() => void desk.buy()}
        >
          {t('subscription.rechargeGet', { amount: isolate(packPriceText(chosen)), count: countOf(chosen) })}
        </Button>
      )}
    </Sheet>
  );
}
