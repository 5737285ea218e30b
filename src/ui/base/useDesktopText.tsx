import type { TextValues } from '../locales/fillText.ts';
import { useLanguage } from '../locales/LanguageProvider.tsx';
import { desktopText } from './api/apiError.ts';

/** What only the desktop edition says. */
export function useDesktopText() {
  const { lang } = useLanguage();
  return { lang, say: (key: string, values?: TextValues) => desktopText(lang, key, values) };
}
