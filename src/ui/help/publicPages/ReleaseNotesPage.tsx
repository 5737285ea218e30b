import { useEffect, useState } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import { ScreenId } from '../../base/screenId.ts';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { SegmentedChoice } from '../../kit/buttons/SegmentedChoice.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { SettingsSkeleton } from '../../kit/skeletons/SettingsSkeleton.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import {
  filterReleasesByPlatform,
  lastUpdatedOn,
  newestReleaseId,
  RELEASE_PLATFORMS,
  type ReleasePlatform,
  writeLastSeenRelease,
} from '../../updates/releaseNotes.ts';
import { ReleaseCard } from './ReleaseCard.tsx';
import { useDesktopRelease } from './useDesktopRelease.tsx';
import { useReleaseNotes } from './useReleaseNotes.tsx';
import { windowsDownloadLabel } from './windowsDownloadLabel.ts';

export function ReleaseNotesPage() {
  const { t, lang } = useLanguage();
  const { store, build, dates } = useShop();
  const { notes, reload } = useReleaseNotes();
  const windows = useDesktopRelease();
  const [platform, setPlatform] = useState<ReleasePlatform | 'all'>('all');
  const releases = notes?.ok ? notes.releases : [];
  const newest = newestReleaseId(releases);
  useEffect(() => writeLastSeenRelease(store, newest), [store, newest]);
  const shown = filterReleasesByPlatform(releases, platform);
  const webDate = lastUpdatedOn(releases, 'web');
  const android = notes?.ok ? notes.current.android : undefined;
  const version = (number: string | undefined) => number && <bdi dir="ltr">v{number}</bdi>;
  return (
    <>
      <div className="notes-head">
        <h1>{t('releaseNotes.title')}</h1>
        <p className="muted">{t('releaseNotes.subtitle')}</p>
        <SegmentedChoice
          label={t('releaseNotes.title')}
          value={platform}
          onChange={setPlatform}
          options={(['all', ...RELEASE_PLATFORMS] as const).map((value) => ({ value, text: t(`releaseNotes.${value}`) }))}
        />
      </div>
      {lang !== 'en' && <p className="muted">{t('releaseNotes.englishOnly')}</p>}
      <div className="notes">
        <div>
          {notes === null && <SettingsSkeleton sections={1} />}
          {notes?.ok === false && (
            <>
              <ErrorAlert>{t('releaseNotes.loadFailed')}</ErrorAlert>
              <Button size="form" onClick={reload}>
                {t('releaseNotes.retry')}
              </Button>
            </>
          )}
          {notes?.ok && shown.length === 0 && <p>{t('releaseNotes.empty')}</p>}
          {shown.map((release) => (
            <ReleaseCard key={release.id} release={release} isNewest={release.id === newest} />
          ))}
        </div>
        <aside>
          <Sheet title={t('releaseNotes.latestVersions')}>
            <dl>
              <dt>{t('releaseNotes.web')}</dt>
              <dd>{webDate ? t('releaseNotes.updatedOn', { date: dates.formatDate(webDate) }) : '—'}</dd>
              <dt>{t('releaseNotes.android')}</dt>
              <dd>
                {!android && !build.phoneAppUrl && '—'}
                {version(android)}{' '}
                {build.phoneAppUrl && (
                  <a className="link" href={build.phoneAppUrl} target="_blank" rel="noopener noreferrer">
                    {t('releaseNotes.onPlay')}
                  </a>
                )}
              </dd>
              <dt>{t('releaseNotes.desktop')}</dt>
              <dd>
                {'version' in windows && version(windows.version)} {windows.status === 'here' && t('apps.thisDevice')}
                {windows.status === 'loading' && '…'}
                {windows.status === 'none' && t('downloadApps.comingSoon')}
                {windows.status === 'ready' && (
                  <a className="link" href={windows.url} download>
                    {windowsDownloadLabel(t)}
                  </a>
                )}
              </dd>
            </dl>
          </Sheet>
          <Sheet title={t('downloadApps.title')}>
            <p className="muted">{t('downloadApps.menuHint')}</p>
            <a className="flat framed form" href={`#${ScreenId.DOWNLOAD_APPS}`}>
              {t('downloadApps.title')} ›
            </a>
          </Sheet>
        </aside>
      </div>
    </>
  );
}
