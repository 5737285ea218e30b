import type { Log } from '../../../contracts/log.ts';
import { createPageStore, type PageStore } from '../pageStore.ts';

export interface PageStores {
  /** Kept with the account. */
  readonly store: PageStore;
  /** Kept until the window closes. */
  readonly session: PageStore;
}

export const createPageStores = (page: Window, log: Log): PageStores =>
  Object.freeze({
    store: createPageStore(() => page.localStorage, log),
    session: createPageStore(() => page.sessionStorage, log),
  });
