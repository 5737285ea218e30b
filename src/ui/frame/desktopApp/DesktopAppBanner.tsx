import { Check, Download, Monitor } from 'lucide-react';
import { useEffect, useState, useSyncExternalStore } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import { useIsOnline } from '../../base/useIsOnline.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { CloseButton } from '../../kit/buttons/CloseButton.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import { HIDE_MS, hideDesktopBanner, REMIND_LATER_MS, shouldShowDesktopBanner } from './bannerRest.ts';
import './desktopApp.css';

function watchWidth(changed: () => void) {
  addEventListener('resize', changed);
  return () => removeEventListener('resize', changed);
}

/** Offers the desktop program to owners who work in a browser; never shown in the program itself. */
export function DesktopAppBanner() {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const { build, bridge, store, clock, calls } = useShop();
  const { getProfile } = calls.account;
  const [userId, setUserId] = useState<number | null>(null); // null until the profile is known
  const [, redraw] = useState(0);
  const width = useSyncExternalStore(watchWidth, () => innerWidth);
  const isOnline = useIsOnline();
  useEffect(() => void getProfile().then((profile) => setUserId(profile?.userId ?? null)), [getProfile]);

  const desktopUrl = build.desktopDownloadUrl;
  const audience = { hasPermission, desktopUrl, isDesktop: bridge() !== null, isOnline, width, userId };
  if (userId === null || !shouldShowDesktopBanner(audience, store, clock.now())) return null;
  const hideFor = (ms: number) => () => {
    hideDesktopBanner(store, userId, clock.now() + ms);
    redraw(ms);
  };
  return (
    <section className="desktop-app" aria-label={t('apps.windows')}>
      <Monitor />
      <div>
        <b>{t('apps.bannerTitle')}</b>
        <ul>
          {[t('apps.reason1'), t('apps.reason2'), t('apps.reason3')].map((reason) => (
            <li key={reason}>
              <Check />
              {reason}
            </li>
          ))}
        </ul>
      </div>
      <a className="flat framed form" href={desktopUrl} target="_blank" rel="noopener noreferrer">
        <Download />
        {t('apps.downloadWindows')}
      </a>
      <Button kind="text" size="form" onClick={hideFor(REMIND_LATER_MS)}>
        {t('apps.remindLater')}
      </Button>
      <CloseButton label={t('apps.hide30')} title={t('apps.hide30')} onClick={hideFor(HIDE_MS)} />
    </section>
  );
}
