import type { PageStore } from '../base/pageStore.ts';
import type { KeptOffset } from './office/listScroll.ts';

export type SidebarVariant = 'admin' | 'overlay';

/** Stores the menu's scroll position until the window closes, separately for the menu beside the page and the one over the till. */
export function createSidebarScroll(session: PageStore, variant: SidebarVariant): KeptOffset {
  const key = `pos.sidebar.scrollTop.${variant}`;
  return Object.freeze<KeptOffset>({
    read() {
      const offset = Number(session.get(key));
      return Number.isFinite(offset) && offset > 0 ? offset : 0;
    },
    save: (offset) => void session.set(key, String(Math.max(0, Math.round(offset)))),
  });
}
