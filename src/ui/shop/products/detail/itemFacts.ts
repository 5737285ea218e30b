// What else is known of a product, as label and value. Most of it is looked up once a year.

import type { ProductDetail } from '../../../../contracts/records.ts';
import { goodsShapeOf } from '../../../../rules/shop/products/goodsShape.ts';
import { isRecord, type JsonRecord, numberOf, recordsOf, text } from '../../../../rules/values.ts';
import type { ShopDates } from '../../../base/dates.ts';
import { dayAloneOf } from '../../../base/days/serverDate.ts';
import type { ShopMoney } from '../../../base/money.ts';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { Translate } from '../../../locales/translate.ts';

export interface ItemFactsDeps {
  readonly t: Translate;
  readonly money: Pick<ShopMoney, 'formatMoney'>;
  readonly dates: Pick<ShopDates, 'formatDate' | 'formatDateTime'>;
}

type Fact = readonly [label: TextKey, value: string];

const DASH = '—';
const PERCENT = 0;
const INCLUDED = 0;
const BY_WEIGHT = 1;
const [SHAPE, PHOTO] = [0, 1];

const rateText = (rate: unknown) => `${numberOf(rate).toFixed(1)}%`;

export function itemFactsOf(
  product: ProductDetail & { readonly updatedDate?: unknown },
  { t, money, dates }: ItemFactsDeps,
): readonly { readonly label: string; readonly value: string }[] {
  const { createdDate, modifiedDate, updatedDate, trackStock, lowStockReminder, photoDisplayType, discount } = product;
  const dateText = (date: unknown) => {
    if (!date) return '-';
    return dayAloneOf(date) === null ? dates.formatDateTime(date) : dates.formatDate(date);
  };
  const discountText = ({ name, type, value }: JsonRecord) =>
    `${name} ${DASH} ${Number(type) === PERCENT ? rateText(value) : money.formatMoney(value)}`;
  const taxText = ({ name, price, type }: JsonRecord) => {
    const rate = price == null ? '' : ` ${rateText(price)}`;
    return `${name}${rate} (${t(Number(type) === INCLUDED ? 'catalog.included' : 'catalog.excluded')})`;
  };
  const drawn = () => {
    if (Number(photoDisplayType) === PHOTO) return t('catalog.image');
    if (Number(photoDisplayType) !== SHAPE) return t('catalog.colorShape');
    return [t('catalog.colorShape'), text(product.color) ?? DASH, t(`catalog.${goodsShapeOf(product.photoShape)}`)].join(' · ');
  };
  const level = lowStockReminder == null ? DASH : String(lowStockReminder);
  const stockFacts: readonly Fact[] = [
    ['catalog.lowAlert', level],
    ['catalog.stopSale', t(product.preventSaleWhenOutOfStock ? 'common.yes' : 'common.no')],
  ];
  const facts: readonly Fact[] = [
    ['catalog.soldBy', t(Number(product.soldBy) === BY_WEIGHT ? 'catalog.weight' : 'catalog.each')],
    ['catalog.sku', text(product.skuCode) ?? DASH],
    ['catalog.barCode', text(product.barCode) ?? DASH],
    ['catalog.discount', isRecord(discount) ? discountText(discount) : DASH],
    ['catalog.taxes', recordsOf(product.listTaxes).map(taxText).join(', ') || t('catalog.noTaxesAssigned')],
    [
      'catalog.modifiers',
      recordsOf(product.listModifiers)
        .map(({ name, modifierName }) => text(name) ?? text(modifierName) ?? '')
        .join(', ') || t('catalog.noModifiersAssigned'),
    ],
    ...(trackStock ? stockFacts : []),
    ['columns.description', text(product.description) ?? DASH],
    ['catalog.displayType', drawn()],
    ['catalog.createdDate', dateText(createdDate)],
    ['columns.modifiedDate', dateText(modifiedDate ?? updatedDate)],
  ];
  return facts.map(([label, value]) => ({ label: t(label), value }));
}
