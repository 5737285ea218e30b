import type { Product } from '../../../rules/shop/products/productRecord.ts';
import { recordKeyOf } from '../../../rules/shop/recordKey.ts';
import { useMoney } from '../../base/ShopProvider.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { Money } from '../../kit/data/Money.tsx';

export interface ItemChoiceProps {
  readonly title: string;
  readonly items: readonly Product[];
  readonly onPick: (item: Product) => void;
}

/** The products to choose from when several match a code or a word. */
export function ItemChoice({ title, items, onPick }: ItemChoiceProps) {
  const money = useMoney();
  return (
    <Sheet title={title} flush>
      <ul className="choice-rows">
        {items.map((item) => (
          <li key={recordKeyOf(item)}>
            <button type="button" onClick={() => onPick(item)}>
              <b>{item.title}</b>
              <span className="num muted">{item.barCode || item.skuCode}</span>
              <Money amount={money.formatMoney(item.sellingPrice)} />
            </button>
          </li>
        ))}
      </ul>
    </Sheet>
  );
}
