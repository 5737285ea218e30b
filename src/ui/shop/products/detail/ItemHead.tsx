import { marginPercent } from '../../../../rules/shop/products/productFigures.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { shownLocalName } from '../../../../rules/shop/products/productTexts.ts';
import { nameInitials } from '../../../base/nameInitials.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { MoneyFigure } from '../../../kit/data/MoneyFigure.tsx';
import { MoneyText } from '../../../kit/data/MoneyText.tsx';
import { GoodsPicture } from '../../../kit/sell/GoodsPicture.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export interface ItemHeadProps {
  readonly product: Product;
  /** 0 for a user who may not see it. */
  readonly cost: number;
}

const NO_COLOUR = '#0abf53';

/** How the product looks, what it costs, and what the shop earns by it. */
export function ItemHead({ product, cost }: ItemHeadProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const name = product.title;
  const localName = shownLocalName(product);
  const margin = marginPercent(product.sellingPrice, cost);
  const price = formatMoney(product.sellingPrice);
  const paid = formatMoney(cost);
  return (
    <Sheet>
      <div className="itemHead">
        <span className="img">
          <GoodsPicture
            photo={product.photo}
            shape={product.shape}
            colour={product.color ?? NO_COLOUR}
            letters={nameInitials(name) || '?'}
          />
        </span>
        <div>
          <h2>
            <bdi>{name}</bdi>
          </h2>
          {localName && (
            <p>
              <bdi>{localName}</bdi>
            </p>
          )}
          <p className="muted">
            <MoneyText text={t('itemDetail.sell', { amount: price })} amount={price} />
            {cost > 0 && (
              <>
                {' · '}
                <MoneyText text={t('itemDetail.buy', { amount: paid })} amount={paid} />
              </>
            )}
            {margin !== null && ` · ${t('itemDetail.margin', { percent: margin })}`}
          </p>
        </div>
        <MoneyFigure amount={price} />
      </div>
    </Sheet>
  );
}
