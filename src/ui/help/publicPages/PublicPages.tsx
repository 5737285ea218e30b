import { ScreenId } from '../../base/screenId.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { DownloadPage } from './DownloadPage.tsx';
import { LatestPage } from './LatestPage.tsx';
import { PublicLayout } from './PublicLayout.tsx';
import { ReleaseNotesPage } from './ReleaseNotesPage.tsx';
import { useDesktopRelease } from './useDesktopRelease.tsx';

export interface PublicPagesProps {
  /** May be followed by "?" or "/" and more. */
  readonly screen: string;
  readonly signedIn?: boolean;
}

export default function PublicPages({ screen: asked, signedIn = false }: PublicPagesProps) {
  const { t } = useLanguage();
  const [screen = ''] = asked.split(/[?/]/);
  if (screen === ScreenId.DOWNLOAD_LATEST) return <Latest signedIn={signedIn} />;
  const isNotes = screen === ScreenId.RELEASE_NOTES;
  return (
    <PublicLayout
      screen={isNotes ? screen : ScreenId.DOWNLOAD_APPS}
      signedIn={signedIn}
      title={t(isNotes ? 'releaseNotes.title' : 'downloadApps.title')}
    >
      {isNotes ? <ReleaseNotesPage /> : <DownloadPage signedIn={signedIn} />}
    </PublicLayout>
  );
}

function Latest({ signedIn }: { readonly signedIn: boolean }) {
  const { t } = useLanguage();
  const windows = useDesktopRelease();
  const title = t(windows.status === 'none' ? 'downloadApps.winSoonTitle' : 'downloadApps.windowsTitle');
  return (
    <PublicLayout screen={ScreenId.DOWNLOAD_LATEST} signedIn={signedIn} title={title}>
      <LatestPage windows={windows} />
    </PublicLayout>
  );
}
