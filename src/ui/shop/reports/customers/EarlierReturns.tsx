import type { ReportAnswer } from '../../../../rules/shop/reports/reportFields.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { type ReportView, rowsOnPage } from '../frame/reportDesk.ts';

export interface EarlierReturnsProps {
  readonly view: ReportView<ReportAnswer<{ readonly hasEarlierReturns: boolean }>>;
}

/** Explains below the table why a customer may have returned more than he bought. */
export function EarlierReturns({ view }: EarlierReturnsProps) {
  const { t } = useLanguage();
  const hasSome = rowsOnPage(view).some(({ hasEarlierReturns }) => hasEarlierReturns);
  return hasSome && <p className="note">{t('reports.earlierReturnsHint')}</p>;
}
