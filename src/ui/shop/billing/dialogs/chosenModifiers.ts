// What was chosen in the groups of a dialog ("Milk", "Extras"), as one list for the cart.

import type { ChosenModifier } from '../../../../rules/shop/billing/writeBill.ts';

export type ModifierItem = ChosenModifier & { readonly id?: string | null };

export const selectedModifiersList = (
  chosen: Readonly<Record<string, readonly (ModifierItem | null)[]>>,
): readonly ChosenModifier[] =>
  Object.values(chosen)
    .flat()
    .filter((item) => item !== null)
    .map(({ id, ...item }) => ({ ...item, uuid: item.uuid ?? id ?? null }));
