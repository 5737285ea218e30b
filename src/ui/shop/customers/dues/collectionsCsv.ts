// The customers to call today, for a spreadsheet.

import type { CustomerRecord } from '../../../../contracts/records.ts';
import type { CollectionState, CollectionsSummary } from '../../../../rules/shop/customers/collectionsDue.ts';
import { text } from '../../../../rules/values.ts';
import type { Shop } from '../../../base/shop.ts';
import type { Translate } from '../../../locales/translate.ts';

export function dueStatusText({ state, days }: CollectionState, t: Translate): string {
  if (state === 'today') return t('customers.dueToday');
  return days === 1 ? t('customers.overdueOneDay') : t('customers.overdueDays', { days });
}

/** With the country's code, where it is known. */
export function phoneText({ mobileNumber, mobileNumberCountryCode }: CustomerRecord): string {
  const number = text(String(mobileNumber ?? ''));
  const code = text(String(mobileNumberCountryCode ?? ''));
  if (number === null) return '';
  return code === null ? number : `+${code.replace(/^\+/, '')} ${number}`;
}

export function collectionRows(
  { rows, totalAmount }: CollectionsSummary<CustomerRecord>,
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
    customer.displayName ?? '',
    phoneText(customer),
    formatDateText(status.dateKey),
    status.state === 'overdue' ? status.days : 0,
    toFixedMoney(status.amount),
    dueStatusText(status, t),
  ]);
  return [head, ...lines, ['', '', '', '', toFixedMoney(totalAmount), t('reports.grandTotal')]];
}
