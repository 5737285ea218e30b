// What else is known about a product, as labels and values that are seldom needed.

import { PERCENTAGE } from '../../../../rules/shop/billing/billTotals.ts';
import { TAX_INCLUDED } from '../../../../rules/shop/billing/linePricing.ts';
import type { Discount, Tax } from '../../../../rules/shop/products/optionRecords.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import type { ShopDates } from '../../../base/dates.ts';
import { dayAloneOf } from '../../../base/days/serverDate.ts';
import type { ShopMoney } from '../../../base/money.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { Translate } from '../../../locales/translate.ts';

export interface ItemFactsDeps {
  readonly t: Translate;
  readonly money: Pick<ShopMoney, 'formatMoneyGrouped'>;
  readonly dates: Pick<ShopDates, 'formatDate' | 'formatDateTime'>;
}

type Fact = readonly [label: TextKey, value: string];

const DASH = '—';
const BY_WEIGHT = 1;

const rateText = (rate: number | null) => `${(rate ?? 0).toFixed(1)}%`;

export function itemFactsOf(
  product: Product,
  { t, money, dates }: ItemFactsDeps,
): readonly { readonly label: string; readonly value: string }[] {
  const { createdDate, modifiedDate, trackStock, lowStockReminder, discount } = product;
  const dateText = (date: string | null) => {
    if (!date) return '-';
    return dayAloneOf(date) === null ? dates.formatDateTime(date) : dates.formatDate(date);
  };
  const discountText = ({ name, type, value }: Discount) =>
    `${name} ${DASH} ${type === PERCENTAGE ? rateText(value) : money.formatMoneyGrouped(value)}`;
  const taxText = ({ name, percentage, type }: Tax) => {
    const rate = percentage === null ? '' : ` ${rateText(percentage)}`;
    return `${name}${rate} (${t(type === TAX_INCLUDED ? 'catalog.included' : 'catalog.excluded')})`;
  };
  const drawn = () => {
    if (product.showsPhoto) return t('catalog.image');
    return [t('catalog.colorShape'), product.color ?? DASH, t(`catalog.${product.shape}`)].join(' · ');
  };
  const level = lowStockReminder === null ? DASH : String(lowStockReminder);
  const stockFacts: readonly Fact[] = [
    ['catalog.lowAlert', level],
    ['catalog.stopSale', t(product.preventSaleWhenOutOfStock ? 'common.yes' : 'common.no')],
  ];
  const facts: readonly Fact[] = [
    ['catalog.soldBy', t(product.soldBy === BY_WEIGHT ? 'catalog.weight' : 'catalog.each')],
    ['catalog.sku', product.skuCode || DASH],
    ['catalog.barCode', product.barCode || DASH],
    ['catalog.discount', discount ? discountText(discount) : DASH],
    ['catalog.taxes', product.taxes.map(taxText).join(', ') || t('catalog.noTaxesAssigned')],
    ['catalog.modifiers', product.modifiers.map(({ name }) => name).join(', ') || t('catalog.noModifiersAssigned')],
    ...(trackStock ? stockFacts : []),
    ['columns.description', product.description ?? DASH],
    ['catalog.displayType', drawn()],
    ['catalog.createdDate', dateText(createdDate)],
    ['columns.modifiedDate', dateText(modifiedDate)],
  ];
  return facts.map(([label, value]) => ({ label: t(label), value }));
}
