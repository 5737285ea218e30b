import { memo, type ReactNode } from 'react';
import { isSoldByWeight } from '../../../../../rules/shop/billing/billTotals.ts';
import type { GstLine } from '../../../../../rules/shop/billing/linePricing.ts';
import { photoOf } from '../../../../../rules/shop/photo.ts';
import { goodsShapeOf } from '../../../../../rules/shop/products/goodsShape.ts';
import { quantityText } from '../../../../../rules/shop/products/productFigures.ts';
import { weightUnitOf } from '../../../../../rules/shop/products/saleUnit.ts';
import type { ShopMoney } from '../../../../base/money.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { MoneyText } from '../../../../kit/data/MoneyText.tsx';
import { type CartDetail, CartLine } from '../../../../kit/sell/CartLine.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { Translate } from '../../../../locales/translate.ts';
import type { CartItem } from '../../cart/cartItem.ts';
import { type CartDisplaySettings, lineDiscountOf, pieceUnitOf, sameTaxes, shownTaxesOf } from './cartLineDetails.ts';
import { RowNumber } from './RowNumbers.tsx';

export interface CartLineRowProps {
  readonly item: CartItem;
  readonly isSelected: boolean;
  /** Both are handed the line's id, so that all lines can share them. */
  readonly onSelect: (id: number) => void;
  readonly onRemove?: ((id: number) => void) | undefined;
  readonly displaySettings: CartDisplaySettings;
  readonly gstLine?: GstLine | undefined;
}

const NO_COLOUR = '#ccc';

/** Drawn again only when its own values change: every change of the bill works out the prices of all lines, and most stay the same. */
export const CartLineRow = memo(CartLineRowNow, ({ gstLine: before, ...last }, { gstLine, ...next }) => {
  const names = Object.keys(next) as (keyof typeof next)[];
  return names.every((name) => last[name] === next[name]) && sameTaxes(before, gstLine);
});

function CartLineRowNow({ item, isSelected, onSelect, onRemove, displaySettings, gstLine }: CartLineRowProps) {
  const { t, lang } = useLanguage();
  const money = useMoney();
  const unit = pieceUnitOf(item, displaySettings, lang, t('billing.cartUnitPcs'));
  const photo = photoOf(item.photo);
  return (
    <CartLine
      id={String(item.id)}
      number={<RowNumber id={item.id} />}
      name={item.name}
      total={money.toFixedMoney(item.lineTotal)}
      picture={
        displaySettings.showCartImage === false
          ? undefined
          : { photo, shape: goodsShapeOf(item.photoShape), colour: item.color || NO_COLOUR }
      }
      details={detailsOf()}
      selected={isSelected}
      onSelect={() => onSelect(item.id)}
      onRemove={onRemove && (() => onRemove(item.id))}
      removeLabel={t('billing.remove')}
    />
  );

  function detailsOf(): readonly CartDetail[] {
    const { showCartSku = false, showCartBarcode = false } = displaySettings;
    const taxes = shownTaxesOf(item, gstLine);
    return [
      { kind: 'quantity', text: isSoldByWeight(item) ? weighedText(item, t, money) : countedText(item, unit, money) },
      ...(showCartSku && item.skuCode ? [{ kind: 'code', text: `${t('billing.sku')}: ${item.skuCode}` } as const] : []),
      ...(showCartBarcode && item.barCode ? [{ kind: 'code', text: `${t('billing.barcode')}: ${item.barCode}` } as const] : []),
      ...item.modifiers.map(
        ({ name, price }): CartDetail => ({
          kind: 'extra',
          text: (
            <>
              + <bdi>{name}</bdi>
            </>
          ),
          amount: money.toFixedMoney(price * item.quantity),
        }),
      ),
      ...(item.discountPercent > 0
        ? [
            {
              kind: 'discount',
              text: `◇ ${t('billing.discount')}: ${item.discountPercent}%`,
              amount: `-${money.toFixedMoney(lineDiscountOf(item))}`,
            } as const,
          ]
        : []),
      ...taxes.map(
        ({ name, percentage, isIncluded, amount }, at): CartDetail => ({
          kind: 'tax',
          text: `${at === 0 ? `% ${t('billing.tax')}: ` : ''}${name || t('billing.tax')} (${percentage}%)${isIncluded ? ` ${t('billing.incl')}` : ''}`,
          amount: money.toFixedMoney(amount),
        }),
      ),
      ...(item.comment ? [{ kind: 'extra', text: item.comment } as const] : []),
    ];
  }
}

function countedText({ quantity, sellingPrice }: CartItem, unit: string | null, money: ShopMoney): ReactNode {
  return (
    <>
      {quantityText(quantity, false)}
      {unit && ` ${unit}`} x <Money amount={money.toFixedMoney(sellingPrice)} />
    </>
  );
}

function weighedText({ quantity, unitName, sellingPrice }: CartItem, t: Translate, money: ShopMoney): ReactNode {
  const { isKg, big } = weightUnitOf(unitName);
  const amount = quantityText(quantity, true);
  const price = money.formatMoney(sellingPrice);
  const text = isKg ? t('billing.weightLine', { kg: amount, price }) : `${amount} ${big} × ${price}/${big}`;
  return <MoneyText text={text} amount={price} />;
}
