import { MessageCircle } from 'lucide-react';
import { useEffect } from 'react';
import { otherPaymentLabel, paymentSummaryText, summarizePaymentTypes } from '../../../../rules/shop/reports/paymentTypes.ts';
import { whatsAppChatLink } from '../../../base/links/chatLink.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useDesk } from '../../../base/useDesk.tsx';
import { KeyFigures } from '../../../frame/pages/KeyFigures.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import type { BusinessIds } from '../frame/businessChoice.ts';
import { moneyOf } from '../frame/reportAnswer.ts';
import type { ReportScope } from '../frame/reportDesk.ts';
import { createDaySummaryDesk } from './daySummaryDesk.ts';

const NO_CREDIT = 0.0005;
const NO_OTHERS = 0.005;

export interface DailySummaryCardProps {
  /** Null after the report was reset: the card then keeps what it shows. */
  readonly answered: ReportScope | null;
  /** The business that is chosen above the report. */
  readonly businessIds: BusinessIds;
}

/** How the bills of the chosen days were paid. The figures of a single day can be sent as a message. */
export function DailySummaryCard({ answered, businessIds }: DailySummaryCardProps) {
  const { t } = useLanguage();
  const { calls, log, money: shown, dates } = useShop();
  const [desk, { rows, scope: days, currency }] = useDesk(() => createDaySummaryDesk({ reports: calls.reports, log }));
  useEffect(() => {
    if (answered) void desk.follow(answered);
  }, [desk, answered]);
  if (rows === null || days === null || String(days.businessIds) !== String(businessIds)) return null; // never under another business's name

  const money = moneyOf(shown, currency);
  const summary = summarizePaymentTypes(rows, money.getMoneyDecimals());
  const labels = {
    cash: t('reports.dailyCash'),
    upi: t('reports.dailyUpi'),
    credit: t('reports.dailyCredit'),
    other: otherPaymentLabel(rows, t('reports.dailyOther')),
    total: t('reports.dailyTotal'),
  };
  const figure = (name: keyof typeof labels) => ({ label: labels[name], figure: money.formatMoney(summary[name]) });
  const message = () =>
    paymentSummaryText({
      title: t('reports.dailyShareTitle'),
      date: dates.formatDate(days.fromDate),
      labels,
      summary,
      money: money.formatMoneyGrouped,
    });
  return (
    <>
      <KeyFigures
        label={t('reports.dailySummaryTitle')}
        figures={[
          figure('cash'),
          figure('upi'),
          ...(Math.abs(summary.credit) >= NO_CREDIT ? [figure('credit')] : []),
          ...(Math.abs(summary.other) >= NO_OTHERS ? [figure('other')] : []),
          { ...figure('total'), tone: 'earned' },
        ]}
      />
      {days.fromDate === days.toDate && (
        <a className="link share" href={whatsAppChatLink(message())} target="_blank" rel="noreferrer">
          <MessageCircle />
          {t('reports.dailyShareWhatsApp')}
        </a>
      )}
    </>
  );
}
