import type { PageUrl } from './screenOfUrl.ts';

/** Where the page is, and the way it came. */
export interface PageAddress {
  url(): PageUrl & { readonly search: string };
  /** As a link does: the way back leads here. */
  setHashScreen(screen: string): void;
  /** In place of the screen before; nobody is told. */
  replace(screen: string): void;
  /** The name of the place in the way; a place that was left and is come back to has its own again. */
  place(): string;
  /** Told of `go` and of the way back. */
  onChange(changed: () => void): () => void;
}
