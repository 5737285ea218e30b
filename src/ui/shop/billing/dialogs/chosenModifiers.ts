// What was chosen in the groups of a dialog ("Milk", "Extras"), as one list for the cart.

import type { ItemModifier } from '../../../base/bills/storedBills.ts';
import type { ModifierSelection } from './modifierGroups.ts';

export const selectedModifiersList = (chosen: ModifierSelection): readonly ItemModifier[] =>
  Object.values(chosen)
    .flat()
    .map(({ id, name, price }) => ({ uuid: id, name, price }));
