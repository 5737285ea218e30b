import type { ListKind } from './optionKind.ts';

export const MODIFIER = Object.freeze<ListKind>({
  list: ({ listModifiers }) => listModifiers,
  notLoaded: 'catalog.failedLoadModifiers',
  removal: {
    remove: ({ deleteModifier }) => deleteModifier,
    withName: true,
    done: 'catalog.modifierDeleted',
    failed: 'catalog.failedDeleteModifier',
  },
});
