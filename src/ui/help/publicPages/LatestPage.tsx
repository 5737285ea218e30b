import { Monitor } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import { ScreenId } from '../../base/screenId.ts';
import { Badge } from '../../kit/says/Badge.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { installerTargetOf, latestPlatformOf } from '../download/visitor.ts';
import { StoreBadge, StoreCode } from './AndroidWays.tsx';
import type { WindowsApp } from './useDesktopRelease.tsx';

const APPS = `#${ScreenId.DOWNLOAD_APPS}`;

/** The target of links to "the newest version": the download starts by itself. */
export function LatestPage({ windows }: { readonly windows: WindowsApp }) {
  const { t } = useLanguage();
  const { phoneAppUrl } = useShop().build;
  const [target] = useState(() =>
    installerTargetOf(latestPlatformOf({ path: location.pathname, hash: location.hash }) ?? 'win64'),
  );
  const hasBegun = useRef(false);
  const installer = target === 'win64' && windows.status === 'ready' ? windows.url : '';
  useEffect(() => {
    if (target !== 'win64') location.replace(target === 'android' && phoneAppUrl ? phoneAppUrl : APPS);
  }, [target, phoneAppUrl]);
  useEffect(() => {
    if (installer === '' || hasBegun.current) return;
    hasBegun.current = true;
    location.assign(installer);
  }, [installer]);
  const status = target === 'win64' ? windows.status : 'loading';
  return (
    <section className="app-card main alone">
      <Monitor />
      {status === 'loading' && <p>{t('downloadApps.checking')}</p>}
      {status === 'here' && (
        <>
          <h1>{t('downloadApps.windowsTitle')}</h1>
          <Badge kind="success">{t('apps.thisDevice')}</Badge>
        </>
      )}
      {windows.status === 'ready' && installer && (
        <>
          <h1>{t('downloadApps.downloading', { version: windows.version }).replace(/\s{2,}/g, ' ')}</h1>
          <a className="link" href={installer} download>
            {t('downloadApps.clickHere')}
          </a>
        </>
      )}
      {status === 'none' && (
        <>
          <h1>{t('downloadApps.winSoonTitle')}</h1>
          <p>{t('downloadApps.winSoonText')}</p>
          <StoreBadge />
          <StoreCode size={120} />
        </>
      )}
      <p className="row-of-links">
        <a className="link" href={`#${ScreenId.RELEASE_NOTES}`}>
          {t('downloadApps.whatsNew')} ›
        </a>
        <a className="link" href={APPS}>
          ‹ {t('downloadApps.backToApps')}
        </a>
      </p>
    </section>
  );
}
