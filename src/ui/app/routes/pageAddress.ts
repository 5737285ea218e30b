import type { PageUrl } from './screenOfUrl.ts';

/** The page's address and its history. */
export interface PageAddress {
  url(): PageUrl & { readonly search: string };
  /** Adds an entry to the history, like a link. */
  setHashScreen(screen: string): void;
  /** Replaces the current entry of the history, without calling the listeners. */
  replace(screen: string): void;
  /** Identifies the current entry of the history; going back to an entry gives the same text again. */
  place(): string;
  /** Called after `setHashScreen` and when the user goes back or forward. */
  onChange(changed: () => void): () => void;
}
