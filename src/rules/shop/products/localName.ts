// An item's name in the shop's own language is written by a call of its own, and only when it has changed.

import { numberOf } from '../../values.ts';

export const LOCAL_NAME_MAX_LENGTH = 200;

export type LocalNameChange =
  | { readonly error: 'tooLong' }
  | { readonly body: { readonly items: readonly [{ readonly productId: number; readonly localName: string }] } };

const trimmed = (name: unknown) => String(name ?? '').trim();

/** Null when nothing is to be written. An empty name takes the old one away. */
export function localNameChange(productId: unknown, newName: unknown, oldName: unknown): LocalNameChange | null {
  const localName = trimmed(newName);
  const id = numberOf(productId);
  if (localName.length > LOCAL_NAME_MAX_LENGTH) return { error: 'tooLong' };
  return localName === trimmed(oldName) || id <= 0 ? null : { body: { items: [{ productId: id, localName }] } };
}
