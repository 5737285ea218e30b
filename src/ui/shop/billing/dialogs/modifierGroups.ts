// What a customer may have with a product: "Milk" with oat or soy, "Extras" with a shot more.

import { isSoldByWeight } from '../../../../rules/shop/billing/billTotals.ts';
import type { Modifier } from '../../../../rules/shop/products/optionRecords.ts';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';

export interface ModifierOption {
  readonly id: string;
  readonly name: string;
  readonly price: number;
}

export interface ModifierGroup {
  readonly id: string;
  readonly name: string;
  /** Shown to the cashier, but not enforced. */
  readonly required: boolean;
  readonly multiSelect: boolean;
  readonly items: readonly ModifierOption[];
}

/** Empty for weighed products. Groups without options are left out. */
export function productModifierGroups(product: Product, groups: readonly Modifier[]): readonly ModifierGroup[] {
  if (isSoldByWeight(product)) return [];
  const named = new Set(product.modifiers.map(({ uuid }) => uuid));
  return groups.flatMap((group) => {
    const { uuid: id, name } = group;
    const items = (group.items ?? []).map((item) => ({ id: item.uuid, name: item.name, price: item.price ?? 0 }));
    if (!named.has(id) || items.length === 0) return [];
    return [{ id, name, required: false, multiSelect: true, items }];
  });
}

/** What was chosen, by the id of its group. */
export type ModifierSelection = Readonly<Record<string, readonly ModifierOption[]>>;

/** Chooses an option, or takes it back. In a group that allows only one, it replaces the option chosen before. */
export function withOption(selection: ModifierSelection, group: ModifierGroup, option: ModifierOption): ModifierSelection {
  const before = selection[group.id] ?? [];
  const without = before.filter(({ id }) => id !== option.id);
  const isChosen = without.length < before.length;
  if (!group.multiSelect) return { ...selection, [group.id]: [option] };
  return { ...selection, [group.id]: isChosen ? without : [...before, option] };
}
