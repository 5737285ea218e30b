import { ErrorAlert } from '../../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { ReportDesk, Said } from './reportDesk.ts';

export function useSaid(said: Said | null): string | null {
  const { t } = useLanguage();
  if (said === null) return null;
  return 'key' in said ? t(said.key) : said.words;
}

/** Why there are no figures, or no file. */
export function ReportProblem({ desk, problem }: { readonly desk: ReportDesk; readonly problem: Said | null }) {
  const words = useSaid(problem);
  return words === null ? null : <ErrorAlert onClose={desk.clearPageProblem}>{words}</ErrorAlert>;
}
