import { useLayoutEffect, useRef, useState } from 'react';
import type { GstLine } from '../../../../../rules/shop/billing/linePricing.ts';
import { bringIntoSight } from '../../../../kit/base/browser/bringIntoSight.ts';
import { CartLines, type CartLinesProps } from '../../../../kit/sell/CartLines.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { CartItem } from '../../cart/cartItem.ts';
import { EmptyCartView } from '../../cart/EmptyCartView.tsx';
import { CartLineRow } from './CartLineRow.tsx';
import type { CartDisplaySettings } from './cartLineDetails.ts';
import { RowNumbers } from './RowNumbers.tsx';

export interface CartListProps {
  readonly items: readonly CartItem[];
  readonly selectedLineId: number | null;
  readonly onSelectLine: (id: number) => void;
  /** Left out when the cashier may not remove lines. */
  readonly onRemoveItem?: ((id: number) => void) | undefined;
  /** Must be the same object as long as the settings stay the same. */
  readonly displaySettings: CartDisplaySettings;
  /** Of the bill's totals, in the order of the lines. */
  readonly gstLines?: readonly GstLine[] | undefined;
  readonly density?: CartLinesProps['density'];
}

const DRAWN_MS = 50; // three frames

export function CartList({ items, selectedLineId, displaySettings, gstLines, density, ...actions }: CartListProps) {
  const { t } = useLanguage();
  const list = useRef<HTMLOListElement>(null);
  const { onSelect, onRemove } = useSteady(actions);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a line that is added or taken off moves the chosen one
  useLayoutEffect(() => {
    const lines = list.current;
    if (selectedLineId === null || !lines) return;
    // Lines that were never in sight have an estimated height until they are drawn, so the first scroll may end a little off.
    let later = 0;
    const bring = () => {
      const isThere = !bringIntoSight(lines, lines.querySelector(`[data-item-id="${selectedLineId}"]`));
      if (isThere) lines.removeEventListener('scrollend', lookAgain);
    };
    const lookAgain = () => {
      later = window.setTimeout(bring, DRAWN_MS);
    };
    lines.addEventListener('scrollend', lookAgain);
    bring();
    return () => {
      lines.removeEventListener('scrollend', lookAgain);
      clearTimeout(later);
    };
  }, [selectedLineId, items.length]);

  if (items.length === 0) return <EmptyCartView />;
  return (
    <CartLines label={t('billing.cart')} density={density} ref={list}>
      <RowNumbers items={items}>
        {items.map((item, at) => (
          <CartLineRow
            key={item.id}
            item={item}
            isSelected={item.id === selectedLineId}
            onSelect={onSelect}
            onRemove={actions.onRemoveItem && onRemove}
            displaySettings={displaySettings}
            gstLine={gstLines?.[at]}
          />
        ))}
      </RowNumbers>
    </CartLines>
  );
}

/** Functions that never change and call the newest ones: with new functions at every change, all 300 lines would be drawn again. */
function useSteady(actions: Pick<CartListProps, 'onSelectLine' | 'onRemoveItem'>) {
  const now = useRef(actions);
  useLayoutEffect(() => {
    now.current = actions;
  });
  const [steady] = useState(() => ({
    onSelect: (id: number) => now.current.onSelectLine(id),
    onRemove: (id: number) => now.current.onRemoveItem?.(id),
  }));
  return steady;
}
