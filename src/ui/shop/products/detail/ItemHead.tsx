import { marginPercent } from '../../../../rules/shop/products/productFigures.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { shownLocalName } from '../../../../rules/shop/products/productTexts.ts';
import { nameInitials } from '../../../base/nameInitials.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Sheet } from '../../../frame/pages/Sheet.tsx';
import { MoneyFigure } from '../../../kit/data/MoneyFigure.tsx';
import { GoodsPicture } from '../../../kit/sell/GoodsPicture.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';

export interface ItemHeadProps {
  readonly product: Product;
  /** 0 for who may not know it. */
  readonly cost: number;
}

const NO_COLOUR = '#0abf53';

/** What it looks like, what it costs, and what the shop earns by it. */
export function ItemHead({ product, cost }: ItemHeadProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const name = product.title;
  const localName = shownLocalName(product);
  const margin = marginPercent(product.sellingPrice, cost);
  const prices = [
    t('itemDetail.sell', { amount: formatMoney(product.sellingPrice) }),
    cost > 0 && t('itemDetail.buy', { amount: formatMoney(cost) }),
    margin !== null && t('itemDetail.margin', { percent: margin }),
  ].filter((part) => part !== false);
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
          <p className="muted">{prices.join(' · ')}</p>
        </div>
        <MoneyFigure amount={formatMoney(product.sellingPrice)} />
      </div>
    </Sheet>
  );
}
