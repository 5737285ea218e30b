import { Pause } from 'lucide-react';
import { Button } from '../../../kit/buttons/Button.tsx';
import { Banner } from '../../../kit/says/Banner.tsx';
import { onlineOrdersText } from '../../../locales/features/onlineOrders.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { PauseFor } from '../intakeSettings.ts';
import type { OnlineOrderRights } from '../orderRights.ts';
import type { StorePause } from './pause.ts';

export interface InboxBannersProps {
  readonly rights: OnlineOrderRights;
  readonly pause: StorePause;
  /** True when many orders come from the same place. */
  readonly hasSourceAlert: boolean;
  readonly onPause: (pauseFor: PauseFor) => void;
}

export function InboxBanners({ rights: { canManage, canBill }, pause, hasSourceAlert, onPause }: InboxBannersProps) {
  const { t } = useLanguage();
  const action = (key: 'pauseOneHour' | 'menuTurnOn', pauseFor: PauseFor) => (
    <Button kind="outline" size="row" onClick={() => onPause(pauseFor)}>
      {onlineOrdersText(t, key)}
    </Button>
  );
  return (
    <>
      {canManage && hasSourceAlert && !pause.isPaused && (
        <Banner action={action('pauseOneHour', '1h')}>{onlineOrdersText(t, 'manySourceBanner')}</Banner>
      )}
      {pause.isPaused && (
        <Banner icon={<Pause />} {...(canManage && { action: action('menuTurnOn', 'off') })}>
          {onlineOrdersText(t, pause.until === '' ? 'pausedManual' : 'pausedUntil', { time: pause.until })}
        </Banner>
      )}
      {!canManage && <Banner kind="info">{onlineOrdersText(t, canBill ? 'viewOnlyCanBill' : 'viewOnly')}</Banner>}
    </>
  );
}
