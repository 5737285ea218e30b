import { Download, Globe, Monitor, Smartphone } from 'lucide-react';
import { useState } from 'react';
import { HELP_LINK_PATH } from '../../../contracts/channels.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import { ScreenId } from '../../base/screenId.ts';
import { Badge } from '../../kit/says/Badge.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { deviceKindOf, downloadModeOf } from '../download/visitor.ts';
import { StoreBadge, StoreCode } from './AndroidWays.tsx';
import { AppCard } from './AppCard.tsx';
import { useDesktopRelease } from './useDesktopRelease.tsx';
import { useReleaseNotes } from './useReleaseNotes.tsx';
import { windowsDownloadLabel } from './windowsDownloadLabel.ts';

/** The program on every device, the visitor's own first. */
export function DownloadPage({ signedIn }: { readonly signedIn: boolean }) {
  const { t } = useLanguage();
  const [mode] = useState(() => downloadModeOf(deviceKindOf(navigator.userAgent, navigator.maxTouchPoints)));
  const { phoneAppUrl } = useShop().build;
  const { notes } = useReleaseNotes();
  const windows = useDesktopRelease();
  const isWeb = mode === 'web';
  const android = notes?.ok ? notes.current.android : undefined;
  const windowsVersion = 'version' in windows ? windows.version : '';
  const version = (number: string | undefined) =>
    number && (
      <>
        {' · '}
        <bdi dir="ltr">v{number}</bdi>
      </>
    );
  const notesLink = (
    <a className="link" href={`#${ScreenId.RELEASE_NOTES}`}>
      {t('downloadApps.whatsNew')} ›
    </a>
  );
  return (
    <>
      <section className={`band ${mode}`}>
        <div>
          <h1>{t('downloadApps.headline')}</h1>
          <p>{isWeb ? t('downloadApps.iosText') : `${t('downloadApps.androidSub')} · ${t('downloadApps.worksOffline')}`}</p>
          {!isWeb && <StoreBadge />}
          <p className="muted">
            {t('downloadApps.notYourDevice')} {t('downloadApps.seeOptions')}
          </p>
        </div>
        {!isWeb && <StoreCode />}
      </section>
      <div className="app-cards">
        <AppCard
          icon={<Smartphone />}
          title={t('downloadApps.androidTitle')}
          line={
            <>
              {t('downloadApps.androidSub')}
              {version(android)}
            </>
          }
          chip={phoneAppUrl && <Badge kind="muted">{t('releaseNotes.onPlay')}</Badge>}
          ticks={[t('downloadApps.worksOffline'), t('downloadApps.fastBilling')]}
          isMain={!isWeb}
          foot={
            <>
              {notesLink}
              <StoreBadge />
            </>
          }
        />
        <AppCard
          icon={<Monitor />}
          title={t('downloadApps.windowsTitle')}
          line={
            <>
              <bdi>Windows 10 / 11</bdi>
              {version(windowsVersion)}
            </>
          }
          chip={
            windows.status === 'here' ? (
              <Badge kind="success">{t('apps.thisDevice')}</Badge>
            ) : (
              windows.status === 'none' && <Badge kind="muted">{t('downloadApps.comingSoon')}</Badge>
            )
          }
          ticks={[t('downloadApps.windowsSub'), t('downloadApps.worksOffline')]}
          foot={
            <>
              {windows.status === 'loading' && t('downloadApps.checking')}
              {windows.status === 'none' && t('downloadApps.comingSoon')}
              {windows.status === 'ready' && (
                <a className="flat framed form" href={windows.url} download>
                  <Download />
                  {windowsDownloadLabel(t, windows.version)}
                </a>
              )}
            </>
          }
        />
        <AppCard
          icon={<Globe />}
          title={t('downloadApps.webTitle')}
          line="Chrome · Edge · Safari"
          isMain={isWeb}
          foot={
            <a className="flat framed form" href={`#${signedIn ? ScreenId.DASHBOARD : ScreenId.LOGIN}`}>
              {t(signedIn ? 'downloadApps.openApp' : 'downloadApps.signIn')}
            </a>
          }
        >
          {windows.status !== 'here' && <p>{t('downloadApps.webHere')}</p>}
          <p className="muted">{t('downloadApps.webTip')}</p>
        </AppCard>
      </div>
      <h2>{t('downloadApps.helpersTitle')}</h2>
      <p className="row-of-links">
        <a className="link" href={HELP_LINK_PATH} target="_blank" rel="noopener noreferrer">
          {t('downloadApps.userGuide')}
        </a>
        <a className="link" href={`#${ScreenId.RELEASE_NOTES}`}>
          {t('downloadApps.whatsNew')}
        </a>
      </p>
      <p className="row-of-links muted">
        <span>{t('downloadApps.trustSecure')}</span>
        <span>{t('downloadApps.trustBackup')}</span>
        {notesLink}
      </p>
    </>
  );
}
