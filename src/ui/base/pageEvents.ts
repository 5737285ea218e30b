// What a request tells screens that didn't make it: a card comes up, a strip appears, a chip changes.

import type { NotUploaded } from '../../contracts/syncStatus.ts';
import type { OnlineOrderLink } from '../../rules/shop/online/onlineOrder.ts';

export interface PageEventDetails {
  /** A screen asked for what only the server has. */
  'zelmar:needsInternet': { readonly module: 'reports' | 'online'; readonly path: string };
  /** What the figures that were just read lack; null = nothing. */
  'zelmar:notUploaded': NotUploaded | null;
  /** How many of the receipts in the last lists are not with the server. */
  'zelmar:receiptsUpload': { readonly count: number };
  /** A bill was saved for an order from the online store. `link`: how the server tied the two; null when it didn't say. */
  'zelmar:online-order-billed': { readonly onlineOrderId: number; readonly link: OnlineOrderLink | null };
  /** Something has changed with the online orders: ask the server now. `settings`: with the store itself, too. */
  'zelmar:online-orders-poke': { readonly settings: boolean };
  /** Somebody asked what is new in a version, and it has notes. */
  'zelmar:open-whats-new': { readonly version: string; readonly title: string; readonly items: readonly string[] };
}

export interface PageEvents {
  emit<Name extends keyof PageEventDetails>(name: Name, detail: PageEventDetails[Name]): void;
  on<Name extends keyof PageEventDetails>(name: Name, listener: (detail: PageEventDetails[Name]) => void): () => void;
  /** Taken before a question: tells of its answer as long as the same screen shows. The next one asked nothing. */
  answering(): PageEvents['emit'];
}

/** `place`: where the page is. */
export const answeringOn =
  (place: () => string, emit: PageEvents['emit']): PageEvents['answering'] =>
  () => {
    const asked = place();
    return (name, detail) => {
      if (place() === asked) emit(name, detail);
    };
  };
