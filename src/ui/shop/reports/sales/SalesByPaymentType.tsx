import { useCallback, useMemo } from 'react';
import { PAYMENT_TYPE_ID_CREDIT } from '../../../../rules/shop/billing/billBody.ts';
import {
  paymentTypeDisplayName,
  paymentTypeIdOf,
  paymentTypeIdsByName,
} from '../../../../rules/shop/billing/payment/paymentTypes.ts';
import { type PaymentTypeRow, readPaymentTypeRow } from '../../../../rules/shop/reports/paymentTypes.ts';
import { rowsBy } from '../../../../rules/shop/reports/reportFields.ts';
import type { ShopCalls } from '../../../base/shop.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ReportPage, type ReportScreenProps } from '../frame/ReportPage.tsx';
import type { ReportColumn } from '../frame/reportColumn.ts';
import { SharesChart } from '../frame/SharesChart.tsx';
import { useListed } from '../frame/useListed.tsx';
import { useReport } from '../frame/useReport.tsx';

const TOTALS: readonly ReportColumn<PaymentTypeRow>[] = [
  { key: 'totalTransactionCount', labelKey: 'reports.totalTransactions', count: true },
  { key: 'totalTransactionSale', labelKey: 'reports.transactionSale', currency: true },
  { key: 'totalTransactionRefund', labelKey: 'reports.refund', currency: true },
  { key: 'netSale', labelKey: 'reports.netSale', currency: true },
];
const OF_A_TYPE = TOTALS.filter(({ key }) => key !== 'totalTransactionRefund');

export default function SalesByPaymentType(props: ReportScreenProps) {
  const { t } = useLanguage();
  const report = useReport('SalesByPaymentType', rowsBy(readPaymentTypeRow), { businessFilterKey: 'salesByPaymentType' });
  const nameOf = usePaymentNames();
  const columns = useMemo(
    (): readonly ReportColumn<PaymentTypeRow>[] => [
      { key: 'paymentType', labelKey: 'reports.paymentType', write: nameOf },
      ...OF_A_TYPE,
    ],
    [nameOf],
  );
  const onCredit = report.view.answer.rows.some(({ paymentTypeId }) => paymentTypeId === PAYMENT_TYPE_ID_CREDIT);
  return (
    <ReportPage
      {...props}
      title={t('reports.salesByPaymentType')}
      report={report}
      columns={columns}
      breakdown={TOTALS}
      charts={(rows) => (
        <SharesChart
          title={t('reports.chartPaymentDistribution')}
          slices={rows.map((row) => ({ name: nameOf(row), value: row.netSale }))}
        />
      )}
      notes={onCredit && <p className="note">{t('reports.paymentTypeCreditNote')}</p>}
    />
  );
}

const listIds = async ({ customers }: ShopCalls) => paymentTypeIdsByName(await customers.listPaymentTypes());
const NO_IDS = paymentTypeIdsByName([]);

/** Rows of old bills carry the name of a payment type without its id. */
function usePaymentNames(): (row: PaymentTypeRow) => string {
  const { t } = useLanguage();
  const ids = useListed(listIds, NO_IDS, 'reports.noPaymentTypes');
  return useCallback(
    ({ paymentType, paymentTypeId }) => paymentTypeDisplayName(t, paymentTypeIdOf(ids, paymentTypeId, paymentType), paymentType),
    [t, ids],
  );
}
