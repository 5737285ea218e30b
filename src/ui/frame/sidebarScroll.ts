import type { PageStore } from '../base/pageStore.ts';
import type { KeptOffset } from './office/listScroll.ts';

export type SidebarVariant = 'admin' | 'overlay';

/** Where the user left the menu, until the window closes. Beside the page and over the till it stands by itself. */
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
