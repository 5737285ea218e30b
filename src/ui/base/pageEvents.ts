// Events by which a request informs screens that didn't make it, such as a card, a strip or a chip.

import type { NotUploaded } from '../../contracts/syncStatus.ts';
import type { OnlineOrderLink } from '../../rules/shop/online/onlineOrder.ts';

export interface PageEventDetails {
  /** A screen without internet asked for something that only the server has. */
  'zelmar:needsInternet': { readonly module: 'reports' | 'online'; readonly path: string };
  /** What is missing in the figures that were just loaded; null when they are complete. */
  'zelmar:notUploaded': NotUploaded | null;
  /** How many receipts of the last lists are not uploaded. */
  'zelmar:receiptsUpload': { readonly count: number };
  /** A bill was saved for an order from the online store. `link`: how the server tied the two; null when it didn't say. */
  'zelmar:online-order-billed': { readonly onlineOrderId: number; readonly link: OnlineOrderLink | null };
  /** The online orders have changed: load them now. `settings`: load the store's settings too. */
  'zelmar:online-orders-poke': { readonly settings: boolean };
  /** Somebody has asked what is new in a version: its notes are to be shown. */
  'zelmar:open-whats-new': { readonly version: string; readonly title: string; readonly items: readonly string[] };
}

export interface PageEvents {
  emit<Name extends keyof PageEventDetails>(name: Name, detail: PageEventDetails[Name]): void;
  on<Name extends keyof PageEventDetails>(name: Name, listener: (detail: PageEventDetails[Name]) => void): () => void;
  /**
   * Called before a request. The returned function emits only while the same screen is still shown, since the next screen did not make the
   * request.
   */
  answering(): PageEvents['emit'];
}

/** `place` returns the page's current address. */
export const answeringOn =
  (place: () => string, emit: PageEvents['emit']): PageEvents['answering'] =>
  () => {
    const asked = place();
    return (name, detail) => {
      if (place() === asked) emit(name, detail);
    };
  };
