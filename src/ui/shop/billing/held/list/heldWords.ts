import type { Translate } from '../../../../locales/translate.ts';

export const itemsText = (t: Translate, count: number): string =>
  count === 1 ? t('payment.itemsCountOne', { count }) : t('orders.itemsCount', { count });

export const billsText = (t: Translate, count: number): string =>
  count === 1 ? t('dashboard.billsCountOne', { count }) : t('orders.billsCount', { count });
