import type { JsonRecord } from '../../../../rules/values.ts';
import { LEFT_TO_RIGHT } from '../../../base/numbers/bidi.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { KeyFigures } from '../../../frame/pages/KeyFigures.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { useAfter } from '../../../kit/base/useAfter.tsx';
import { EmptyState } from '../../../kit/empty/EmptyState.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportView } from '../frame/reportDesk.ts';
import { useReport } from '../frame/useReport.tsx';
import { loadLoyaltyReport, loyaltyFigures } from './loyaltyFigures.ts';

const ONE_DAY_WILL_DO = { datesOptional: true };
const readLoyaltyReport = (answer: JsonRecord) => ({ rows: [], wasAnswered: 'loyalty' in answer, loyalty: answer.loyalty });

/** What customers got in points, and what they still have. */
export default function LoyaltyReport(props: ReportScreenProps) {
  const { t } = useLanguage();
  const report = useReport((reports) => ({ fetch: loadLoyaltyReport(reports) }), readLoyaltyReport, ONE_DAY_WILL_DO);
  return (
    <ReportPage
      {...props}
      title={t('loyaltyReport.title')}
      report={report}
      columns={[]}
      withoutTable
      figures={<Points view={report.view} />}
    />
  );
}

function Points({ view: { answer, isLoading } }: { readonly view: ReportView<ReturnType<typeof readLoyaltyReport>> }) {
  const { t } = useLanguage();
  const { formatMoney, currencyPrefix } = useMoney();
  const isSlow = useAfter(isLoading);
  const { wasAnswered, loyalty } = answer;
  if (!isLoading && !wasAnswered) return null; // reset, or failed
  const isKnown = wasAnswered && !isSlow;
  const figures = loyaltyFigures(isKnown ? loyalty : {});
  if (figures.length === 0) {
    return (
      <Sheet>
        <EmptyState title={t('loyaltyReport.noActivity')} />
      </Sheet>
    );
  }
  return (
    <>
      <KeyFigures
        label={t('loyaltyReport.title')}
        figures={figures.map(({ key, value }) => ({
          label: t(`loyaltyReport.${key}`),
          figure: isKnown ? formatMoney(value) : null,
          note: t(`loyaltyReport.${key}Help`, { cur: LEFT_TO_RIGHT + currencyPrefix() }),
        }))}
      />
      <p className="note">{t('loyaltyReport.periodNote')}</p>
    </>
  );
}
