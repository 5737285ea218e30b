import { Pencil } from 'lucide-react';
import { StockStatus } from '../../../rules/shop/products/productFigures.ts';
import type { Product } from '../../../rules/shop/products/productRecord.ts';
import type { TaxChip } from '../../../rules/shop/products/productTexts.ts';
import { nameInitials } from '../../base/nameInitials.ts';
import { useMoney } from '../../base/ShopProvider.tsx';
import { type KeyFigure, KeyFigures } from '../../frame/pages/KeyFigures.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { type Fact, KeyValueList } from '../../kit/data/KeyValueList.tsx';
import { Badge } from '../../kit/says/Badge.tsx';
import { GoodsPicture } from '../../kit/sell/GoodsPicture.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { buildItemLookupCard, type ItemCard } from './itemCard.ts';

export interface FoundItemProps {
  readonly product: Product;
  readonly isPending: boolean;
  readonly canSeeCost: boolean;
  readonly onNext: () => void;
  /** Null for a user who may not change products. */
  readonly onEdit: (() => void) | null;
}

const NO_COLOUR = '#0abf53';

const STOCK_LOOK = {
  [StockStatus.OUT]: { tone: 'owed', word: 'itemLookup.outOfStock' },
  [StockStatus.LOW]: { tone: 'waits', word: 'itemLookup.lowStock' },
  [StockStatus.IN_STOCK]: { tone: undefined, word: 'itemLookup.inStock' },
} as const;

export function FoundItem({ product, isPending, canSeeCost, onNext, onEdit }: FoundItemProps) {
  const { t } = useLanguage();
  const card = buildItemLookupCard(product, { canSeeCost });
  const colour = product.color ?? product.categoryColour ?? NO_COLOUR;
  return (
    <>
      <KeyFigures label={card.name} figures={useFigures(card)} />
      <Sheet>
        <div className="item">
          <span className="img">
            <GoodsPicture photo={product.photo} shape={product.shape} colour={colour} letters={nameInitials(card.name)} />
          </span>
          <div className="grow">
            <h2>{card.name}</h2>
            {card.localName && <p>{card.localName}</p>}
            <p className="muted">{card.category}</p>
          </div>
          <Badge kind={card.isActive ? 'success' : 'muted'}>
            {t(card.isActive ? 'itemLookup.active' : 'itemLookup.inactive')}
          </Badge>
        </div>
        <KeyValueList facts={useFacts(card, isPending)} />
        <div className="buttons">
          <Button kind="outline" onClick={onNext}>
            {t('itemLookup.scanNext')}
          </Button>
          {onEdit && (
            <Button kind="outline" onClick={onEdit}>
              <Pencil />
              {t('itemLookup.editItem')}
            </Button>
          )}
        </div>
      </Sheet>
    </>
  );
}

/** The key figures: the price and the stock, which the customer asked for. */
function useFigures({ price, byWeight, unit, stockStatus, stockText, lowAlertText }: ItemCard): readonly KeyFigure[] {
  const { t } = useLanguage();
  const money = useMoney();
  const selling: KeyFigure = {
    label: t('itemLookup.sellingPrice'),
    figure: money.formatMoney(price),
    note: byWeight && `/ ${t('itemLookup.perKg')}`,
  };
  if (stockStatus === StockStatus.NOT_TRACKED) return [selling];
  const { tone, word } = STOCK_LOOK[stockStatus];
  const alert =
    stockStatus === StockStatus.LOW && lowAlertText !== '' ? ` · ${t('itemLookup.lowHint', { qty: lowAlertText })}` : '';
  const left = `${stockText} ${byWeight ? t('itemLookup.perKg') : unit}`.trim();
  return [selling, { label: t('itemLookup.stock'), figure: left, tone, note: t(word) + alert }];
}

function useFacts(card: ItemCard, isPending: boolean): readonly Fact[] {
  const { t } = useLanguage();
  const money = useMoney();
  const taxText = ({ name, rate, included }: TaxChip) =>
    `${name} ${rate} (${t(included ? 'itemLookup.taxIncluded' : 'itemLookup.taxExcluded')})`.replace(/\s+/g, ' ');
  const taxes = card.taxes.map(taxText).join(', ') || (isPending ? '…' : t('itemLookup.noTax'));
  const each = [t('itemLookup.each'), card.unit].filter(Boolean).join(' · ');
  const facts: readonly (readonly [label: string, value: string | null])[] = [
    [t('itemLookup.costPrice'), card.cost === null ? null : money.formatMoneyGrouped(card.cost)],
    [t('itemLookup.margin'), card.marginText],
    [t('itemLookup.tax'), taxes],
    [t('itemLookup.soldBy'), card.byWeight ? t('itemLookup.byWeight') : each],
    [t('itemLookup.barcode'), card.barcode || '—'],
    [t('itemLookup.sku'), card.sku || null],
    [t('itemLookup.stock'), card.stockStatus === StockStatus.NOT_TRACKED ? t('itemLookup.notTracked') : null],
  ];
  return facts.flatMap(([label, value]) => (value === null ? [] : [{ label, value }]));
}
