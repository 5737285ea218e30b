import type { PageAddress } from '../routes/pageAddress.ts';

export function createPageAddress(page: Window): PageAddress {
  const { location, history } = page;
  let places = 0;
  const place = (): number => {
    if (typeof history.state?.place !== 'number') {
      places += 1;
      history.replaceState({ place: Date.now() + places }, ''); // another one after a reload too
    }
    return history.state.place;
  };
  return Object.freeze<PageAddress>({
    url: () => ({ path: location.pathname, search: location.search, hash: location.hash }),
    go(screen) {
      location.hash = screen;
    },
    replace: (screen) => history.replaceState({ place: place() }, '', `${location.pathname}#${screen}`),
    place,
    onChange(changed) {
      page.addEventListener('hashchange', changed);
      return () => page.removeEventListener('hashchange', changed);
    },
  });
}
