// A product's name in the shop's own language is saved by a separate request, and only when it has changed.

export const LOCAL_NAME_MAX_LENGTH = 200;

export type LocalNameChange =
  | { readonly error: 'tooLong' }
  | { readonly body: { readonly items: readonly [{ readonly productId: number; readonly localName: string }] } };

/** Null when there is nothing to save. An empty name deletes the old one. */
export function localNameChange(productId: number | null, newName: string, oldName: string): LocalNameChange | null {
  const localName = newName.trim();
  if (localName.length > LOCAL_NAME_MAX_LENGTH) return { error: 'tooLong' };
  return localName === oldName.trim() || productId === null || productId <= 0
    ? null
    : { body: { items: [{ productId, localName }] } };
}
