// The one bill that is being made. It is kept at every change, so that a reload or a power cut costs no line of it.

import { createView, type Shown } from '../../../base/desk.ts';
import type { PageStore } from '../../../base/pageStore.ts';
import { type CartDraft, dropOtherDrafts, EMPTY_CART, readCartDraft, writeCartDraft } from './cartDrafts.ts';

export interface CartScope {
  /** Of this sign-in, in this window. */
  readonly draftTag: string;
  /** Of the business, on this computer; empty until somebody has signed in to one. */
  readonly backupTag: string;
}

export interface CartDeps extends CartScope {
  readonly session: PageStore;
  readonly store: PageStore;
}

export interface Cart extends Shown<CartDraft> {
  change(part: Partial<CartDraft>): void;
  clearCart(): void;
}

export function createCart({ session, store, draftTag, backupTag }: CartDeps): Cart {
  if (backupTag !== '') dropOtherDrafts(session, draftTag);
  const { change, view, subscribe } = createView<CartDraft>(
    readCartDraft(session, draftTag) ?? readCartDraft(store, backupTag) ?? EMPTY_CART,
  );

  function changeAndKeep(part: Partial<CartDraft>): void {
    change(part);
    writeCartDraft(session, draftTag, view());
    writeCartDraft(store, backupTag, view());
  }

  return Object.freeze<Cart>({ view, subscribe, change: changeAndKeep, clearCart: () => changeAndKeep(EMPTY_CART) });
}
