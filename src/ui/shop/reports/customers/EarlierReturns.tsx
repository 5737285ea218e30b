import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { type ReportView, rowsOnPage } from '../frame/reportDesk.ts';

/** Below the table: why somebody may have brought back more than he bought. */
export function EarlierReturns({ view }: { readonly view: ReportView }) {
  const { t } = useLanguage();
  const hasSome = rowsOnPage(view.allData, view).some(({ hasEarlierReturns }) => hasEarlierReturns === true);
  return hasSome && <p className="note">{t('reports.earlierReturnsHint')}</p>;
}
