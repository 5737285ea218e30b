import type { PageAddress } from '../routes/pageAddress.ts';

export function createPageAddress(page: Window): PageAddress {
  const { location, history, navigation } = page;
  return Object.freeze<PageAddress>({
    url: () => ({ path: location.pathname, search: location.search, hash: location.hash }),
    setHashScreen(screen) {
      location.hash = screen;
    },
    replace: (screen) => history.replaceState(null, '', `${location.pathname}#${screen}`),
    place: () => navigation.currentEntry?.key ?? '',
    onChange(changed) {
      page.addEventListener('hashchange', changed);
      return () => page.removeEventListener('hashchange', changed);
    },
  });
}
