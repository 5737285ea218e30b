import type { Modifier } from '../../../../../rules/shop/products/optionRecords.ts';
import type { ListKind } from './optionKind.ts';

export const MODIFIER = Object.freeze<ListKind<Modifier>>({
  list: ({ listModifiers }) => listModifiers,
  notLoaded: 'catalog.failedLoadModifiers',
  removal: {
    remove: ({ deleteModifier }) => deleteModifier,
    withName: true,
    done: 'catalog.modifierDeleted',
    failed: 'catalog.failedDeleteModifier',
  },
});
