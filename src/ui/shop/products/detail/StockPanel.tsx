import { Minus, Plus } from 'lucide-react';
import type { CSSProperties } from 'react';
import {
  quantityText,
  StockStatus,
  stockBarFill,
  stockStatusOf,
  stockValueOf,
} from '../../../../rules/shop/products/productFigures.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { MoneyFigure } from '../../../kit/data/MoneyFigure.tsx';
import { MoneyText } from '../../../kit/data/MoneyText.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { StockAdjustType } from './stockAdjust.ts';

export interface StockPanelProps {
  readonly product: Product;
  readonly byWeight: boolean;
  readonly seesCost: boolean;
  /** Null for a user who may not change the stock. */
  readonly onAdjust: ((type: StockAdjustType) => void) | null;
  readonly onTrack: () => void;
}

const LOOK = {
  [StockStatus.OUT]: { look: 'out', key: 'itemDetail.outOfStock' },
  [StockStatus.LOW]: { look: 'low', key: 'itemDetail.low' },
  [StockStatus.IN_STOCK]: { look: 'enough', key: 'itemDetail.inStock' },
} as const;

/** How much is left, and the buttons that change it. */
export function StockPanel({ product, byWeight, seesCost, onAdjust, onTrack }: StockPanelProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const status = stockStatusOf(product);
  if (status === StockStatus.NOT_TRACKED) {
    return (
      <section className="readout bill stockPanel" data-uncovered="whole" aria-label={t('columns.stock')}>
        <h2>{t('columns.stock')}</h2>
        <p>{t('itemDetail.notTracked')}</p>
        {onAdjust && <Button onClick={onTrack}>{t('itemDetail.turnOnTracking')}</Button>}
      </section>
    );
  }
  const { look, key } = LOOK[status];
  const value = stockValueOf(product, seesCost);
  const meter: CSSProperties & Record<'--at', string> = { '--at': `${Math.round(stockBarFill(product) * 100)}%` };
  const qty = quantityText(product.stockInHand, byWeight);
  const worth = formatMoney(value?.value ?? 0);
  return (
    <section className={`readout bill stockPanel ${look}`} data-uncovered="whole" aria-label={t('columns.stock')}>
      <h2>
        {t('columns.stock')}
        <span className="status">{t(key)}</span>
      </h2>
      <MoneyFigure amount={t(byWeight ? 'itemDetail.qtyKg' : 'itemDetail.qtyPcs', { qty })} />
      <div className="meter">
        <i style={meter} />
      </div>
      {value && (
        <p>
          <MoneyText
            text={t(value.atCost ? 'itemDetail.stockValueAtCost' : 'itemDetail.stockValueAtPrice', { amount: worth })}
            amount={worth}
          />
        </p>
      )}
      {onAdjust && (
        <div className="buttons">
          <Button onClick={() => onAdjust(StockAdjustType.ADD)}>
            <Plus />
            {t('itemDetail.addStock')}
          </Button>
          <Button onClick={() => onAdjust(StockAdjustType.REDUCE)}>
            <Minus />
            {t('itemDetail.removeStock')}
          </Button>
        </div>
      )}
    </section>
  );
}
