import type { Payments } from '../../../../../rules/shop/reports/dashboard/cardRecords.ts';
import type { DashboardSummary } from '../../../../../rules/shop/reports/dashboard/summaryRecord.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Sheet } from '../../../../frame/pages/Sheet.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { Loaded } from '../dashboardDesk.ts';
import { CardBody } from './CardBody.tsx';
import { inTurn, PAYMENT_COLOURS, share } from './colours.ts';
import { useIsOld } from './OldFigures.tsx';

const USUAL = 4;

export interface PaymentsCardProps {
  readonly summary: DashboardSummary;
  readonly payments: Loaded<Payments>;
}

export function PaymentsCard({ summary, payments }: PaymentsCardProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const isOld = useIsOld(summary, 'month');
  const period = payments.state === 'ready' && payments.data.period;
  return (
    <Sheet
      title={t('dashboard.paymentBreakdown')}
      note={
        <>
          {!isOld && t('dashboard.monthToDate')}
          {period && (
            <>
              {!isOld && ' · '}
              <bdi>{period}</bdi>
            </>
          )}
        </>
      }
      flush
    >
      <CardBody
        loaded={payments}
        lines={USUAL}
        isEmpty={({ shares }) => shares.length === 0}
        empty={t('dashboard.noPaymentsToday')}
      >
        {({ shares }) => {
          const total = shares.reduce((sum, { amount }) => sum + amount, 0);
          return (
            <ul className="rows">
              {shares.map(({ paymentTypeName, amount }, at) => (
                <li key={paymentTypeName}>
                  <i className="dot" style={share(inTurn(PAYMENT_COLOURS, at))} />
                  <div>
                    <b dir="auto">{paymentTypeName}</b>
                  </div>
                  <span className="amt">
                    <Money amount={formatMoney(amount)} />
                    <small>
                      <span className="num">{total > 0 ? ((amount / total) * 100).toFixed(1) : 0}%</span>
                    </small>
                  </span>
                </li>
              ))}
            </ul>
          );
        }}
      </CardBody>
    </Sheet>
  );
}
