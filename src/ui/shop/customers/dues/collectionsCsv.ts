// The customers to call today, as a file for a spreadsheet.

import type { CollectionState, CollectionsSummary } from '../../../../rules/shop/customers/collectionsDue.ts';
import { customerPhoneOf } from '../../../../rules/shop/customers/customerRecord.ts';
import type { Shop } from '../../../base/shop.ts';
import type { Translate } from '../../../locales/translate.ts';

export function dueStatusText({ state, days }: CollectionState, t: Translate): string {
  if (state === 'today') return t('customers.dueToday');
  return days === 1 ? t('customers.overdueOneDay') : t('customers.overdueDays', { days });
}

export function collectionRows(
  { rows, totalAmount }: CollectionsSummary,
  t: Translate,
  { formatDateText }: Pick<Shop['dates'], 'formatDateText'>,
  { toFixedMoney }: Pick<Shop['money'], 'toFixedMoney'>,
): readonly (readonly unknown[])[] {
  const head = [
    t('columns.customer'),
    t('customers.mobileNumber'),
    t('reports.dueDate'),
    t('reports.daysOverdue'),
    t('reports.amountToCollect'),
    t('reports.dueStatus'),
  ];
  const lines = rows.map(({ customer, status }) => [
    customer.displayName,
    customerPhoneOf(customer),
    formatDateText(status.dateKey),
    status.state === 'overdue' ? status.days : 0,
    toFixedMoney(status.amount),
    dueStatusText(status, t),
  ]);
  return [head, ...lines, ['', '', '', '', toFixedMoney(totalAmount), t('reports.grandTotal')]];
}
