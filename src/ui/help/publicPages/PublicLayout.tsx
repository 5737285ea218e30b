import { type ReactNode, useEffect, useRef } from 'react';
import { LanguageSelect } from '../../base/language/LanguageSelect.tsx';
import { ScreenId } from '../../base/screenId.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { LANGUAGES } from '../../locales/languages.ts';
import { publicText } from './publicText.ts';
import { useRevealOnScroll } from './useRevealOnScroll.tsx';
import './publicPages.css';

export interface PublicLayoutProps {
  readonly screen: string;
  readonly signedIn: boolean;
  readonly title: string;
  readonly children: ReactNode;
}

const SPOKEN = LANGUAGES.map(({ code, name, native }) => ({ code, name, nativeName: native }));
const DOWNLOAD = `#${ScreenId.DOWNLOAD_APPS}`;
const NOTES = `#${ScreenId.RELEASE_NOTES}`;

/** Around the pages that anybody may read, signed in or not. */
export function PublicLayout({ screen, signedIn, title, children }: PublicLayoutProps) {
  const { t, lang, setLang } = useLanguage();
  useEffect(() => {
    const before = document.title;
    document.title = `${title} – Zelmar POS`;
    return () => {
      document.title = before;
    };
  }, [title]);
  const content = useRef<HTMLElement>(null);
  useRevealOnScroll(content);
  const home = `#${signedIn ? ScreenId.DASHBOARD : ScreenId.LOGIN}`;
  const current = (id: string) => (screen === id ? 'page' : undefined);
  return (
    <div className="public-page">
      <header>
        <a className="logo" href={home}>
          {publicText(lang, 'logoText')}
        </a>
        <nav>
          <a href={DOWNLOAD} aria-current={current(ScreenId.DOWNLOAD_APPS)}>
            {publicText(lang, 'navDownload')}
          </a>
          <a href={NOTES} aria-current={current(ScreenId.RELEASE_NOTES)}>
            {publicText(lang, 'navWhatsNew')}
          </a>
        </nav>
        <LanguageSelect label={t('settings.language')} languages={SPOKEN} current={lang} onChange={setLang} />
        <a className="flat framed form" href={home}>
          {t(signedIn ? 'downloadApps.openApp' : 'downloadApps.signIn')}
        </a>
      </header>
      <main ref={content}>{children}</main>
      <footer>
        <span>{t('downloadApps.footer')}</span>
        <a href={DOWNLOAD}>{t('downloadApps.title')}</a>·<a href={NOTES}>{t('releaseNotes.title')}</a>
      </footer>
    </div>
  );
}
