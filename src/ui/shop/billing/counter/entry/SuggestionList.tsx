import { useEffect, useRef } from 'react';
import type { Product } from '../../../../../rules/shop/products/productRecord.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { CloseButton } from '../../../../kit/buttons/CloseButton.tsx';
import { Money } from '../../../../kit/data/Money.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { unitNameOf } from '../../shopData/prepareProduct.ts';
import type { ShopLists } from '../../shopData/shopLists.ts';

export interface SuggestionListProps {
  /** The ids of the entries begin with it, and end with their index. */
  readonly id: string;
  readonly products: readonly Product[];
  /** The shop's products are still on their way. */
  readonly isLoading: boolean;
  /** The index of the marked product; -1 for none. */
  readonly marked: number;
  readonly units: ShopLists['units'];
  readonly canSeeCost: boolean;
  readonly onMark: (product: Product) => void;
  readonly onPick: (product: Product) => void;
  readonly onHide: () => void;
  readonly onClear: () => void;
}

/** The products that match the typed text. The focus stays in the field above. */
export function SuggestionList(props: SuggestionListProps) {
  const { id, products, isLoading, marked, units, canSeeCost, onMark, onPick, onHide, onClear } = props;
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const rows = useRef<HTMLDivElement>(null);
  useEffect(() => {
    rows.current?.children[marked]?.scrollIntoView({ block: 'nearest' });
  }, [marked]);

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a press on its edge must not take the focus out of the field
    <div className="found pop floats" onMouseDown={(event) => event.preventDefault()}>
      <header>
        <span className="grow">{t('counter.itemName')}</span>
        <Button kind="text" size="row" onClick={onHide}>
          Esc
        </Button>
        <CloseButton onClick={onClear} />
      </header>
      {products.length === 0 && (
        <p className="none" role="status">
          {t(isLoading ? 'common.loading' : 'counter.noMatchingProducts')}
        </p>
      )}
      <div role="listbox" id={id} aria-label={t('counter.itemName')} ref={rows}>
        {products.map((product, at) => {
          const { title: name, localName, purchasePrice: cost } = product;
          return (
            // biome-ignore lint/a11y/useFocusableInteractive: the focus stays in the search field
            <div
              key={product.uuid}
              id={`${id}-${at}`}
              className="opt"
              role="option"
              aria-selected={at === marked}
              data-highlighted={at === marked || undefined}
              onPointerMove={() => at !== marked && onMark(product)}
              onMouseDown={({ button }) => button === 0 && onPick(product)}
            >
              <div className="grow">
                <b>
                  <bdi>{name}</bdi>
                  {localName && localName !== name && <bdi className="local">{localName}</bdi>}
                </b>
                <small>
                  <span>
                    {t('counter.stockLabel')}: <span className="num">{product.stockInHand ?? '—'}</span>{' '}
                    {unitNameOf(product, units)}
                  </span>
                  {canSeeCost && cost > 0 && (
                    <span>
                      PP: <Money amount={formatMoney(cost)} />
                    </span>
                  )}
                </small>
              </div>
              <b>
                <Money amount={formatMoney(product.sellingPrice)} />
              </b>
              <small>/ {unitNameOf(product, units)}</small>
            </div>
          );
        })}
      </div>
    </div>
  );
}
