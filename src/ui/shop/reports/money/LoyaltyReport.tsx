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
import { loadLoyaltyReport, readLoyaltyReport } from './loyaltyReport.ts';

const ONE_DAY_WILL_DO = { datesOptional: true };
const FIGURES = ['issued', 'redeemed', 'returned', 'outstanding'] as const;

/** The loyalty points that customers earned and used, and those that they still have. */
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

function Points({ view }: { readonly view: ReportView<ReturnType<typeof readLoyaltyReport>> }) {
  const { answered, hasFailed, isLoading } = view;
  const { points } = view.answer;
  const { t } = useLanguage();
  const { formatMoney, currencyPrefix } = useMoney();
  const isSlow = useAfter(isLoading);
  const wasAnswered = answered !== null && !hasFailed;
  if (!isLoading && !wasAnswered) return null; // the report was reset, or loading it failed
  const isKnown = wasAnswered && !isSlow;
  if (isKnown && points === null) {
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
        figures={FIGURES.map((key) => ({
          label: t(`loyaltyReport.${key}`),
          figure: isKnown && points ? formatMoney(points[key]) : null,
          note: t(`loyaltyReport.${key}Help`, { cur: LEFT_TO_RIGHT + currencyPrefix() }),
        }))}
      />
      <p className="note">{t('loyaltyReport.periodNote')}</p>
    </>
  );
}
