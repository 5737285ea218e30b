import { useMemo } from 'react';
import { useDesktopText } from '../../../base/useDesktopText.tsx';
import type { ToastRecord } from '../../../kit/over/Toast.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { Done, Said } from './said.ts';

/** What a desk has to tell, in words; the same toast as long as nothing new is told. */
export function useSaid(done: Done | null) {
  const { t } = useLanguage();
  const { say } = useDesktopText();
  const said = (what: Said): string => {
    if (typeof what === 'object') return what.words;
    return what === 'desktop.chipNotUploadedYet' ? say(what) : t(what);
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: `said` hangs on the language alone
  const toast = useMemo<ToastRecord | null>(() => done && { type: done.type, message: said(done.message) }, [done, t]);
  return { said, toast };
}
