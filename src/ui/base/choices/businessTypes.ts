// Searches the list of business types.

import type { Fields } from '../../../contracts/records.ts';

export type BusinessType = Fields<'businessTypeId' | 'name'>;

/** The chosen type stays in the list whatever is typed. */
export function filterBusinessTypes<Type extends BusinessType>(
  types: readonly Type[],
  query: string,
  selectedId: number | null,
): readonly Type[] {
  const words = query.trim().toLowerCase();
  if (words === '') return types;
  const isChosen = ({ businessTypeId }: Type) => selectedId !== null && Number(businessTypeId) === selectedId;
  return types.filter(
    (type) =>
      isChosen(type) ||
      String(type.name ?? '')
        .toLowerCase()
        .includes(words),
  );
}

/** Moves the highlighted row of a list, starting over at either end. -1 means no row. */
export function wrapIndex(index: number, step: 1 | -1, count: number): number {
  if (!Number.isInteger(count) || count <= 0) return -1;
  const isLit = Number.isInteger(index) && index >= 0 && index < count;
  if (!isLit) return step < 0 ? count - 1 : 0;
  return (index + step + count) % count;
}
