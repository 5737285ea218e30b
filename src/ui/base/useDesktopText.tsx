import type { DesktopKey } from '../locales/desktop/english.ts';
import type { TextValues } from '../locales/fillText.ts';
import { useLanguage } from '../locales/LanguageProvider.tsx';
import { desktopText } from './api/apiError.ts';

/** The texts that only the desktop edition has. */
export function useDesktopText() {
  const { lang } = useLanguage();
  return { lang, say: (key: DesktopKey, values?: TextValues) => desktopText(lang, key, values) };
}
