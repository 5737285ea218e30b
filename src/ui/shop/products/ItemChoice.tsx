import type { ProductDetail } from '../../../contracts/records.ts';
import { text } from '../../../rules/values.ts';
import { useMoney } from '../../base/ShopProvider.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { Money } from '../../kit/data/Money.tsx';

export interface ItemChoiceProps {
  readonly title: string;
  readonly items: readonly ProductDetail[];
  readonly onPick: (item: ProductDetail) => void;
}

/** A code or a word that several products answer to. */
export function ItemChoice({ title, items, onPick }: ItemChoiceProps) {
  const money = useMoney();
  return (
    <Sheet title={title} flush>
      <ul className="choice-rows">
        {items.map((item) => (
          <li key={String(item.uuid ?? item.serverId)}>
            <button type="button" onClick={() => onPick(item)}>
              <b>{text(item.title) ?? text(item.name)}</b>
              <span className="num muted">{text(item.barCode) ?? text(item.skuCode)}</span>
              <Money amount={money.formatMoney(item.sellingPrice)} />
            </button>
          </li>
        ))}
      </ul>
    </Sheet>
  );
}
