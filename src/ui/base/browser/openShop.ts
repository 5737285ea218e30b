// Creates the `Shop` object of a real page, with its storage, its clock and the bridge to the program.

import { systemClock } from '../../../contracts/clock.ts';
import type { DesktopBridge } from '../../../contracts/desktopBridge.ts';
import type { TimingMark } from '../api/road/timings.ts';
import { createShop, type Shop, type ShopDeps } from '../shop.ts';
import { createInputQuiet } from './inputQuiet.ts';
import { createPageStores } from './pageStores.ts';
import { createWindowEvents } from './windowEvents.ts';

/** The program sets the bridge before the page starts; a plain browser has none. */
export type ShopPage = Window & { readonly zelmarDesktop?: DesktopBridge };

const MARKS_KEPT = 1000; // a till runs for weeks

function createTimingMark({ performance }: Window): TimingMark {
  let kept = 0;
  return (name, start, end) => {
    if (kept === MARKS_KEPT) performance.clearMeasures();
    kept = (kept % MARKS_KEPT) + 1;
    performance.measure(name, { start, end });
  };
}

export function openShop(page: ShopPage, deps: Pick<ShopDeps, 'status' | 'language' | 'taxWord' | 'build' | 'log'>): Shop {
  const shop = createShop({
    ...deps,
    ...createPageStores(page, deps.log),
    bridge: () => page.zelmarDesktop ?? null,
    events: createWindowEvents(page),
    clock: systemClock,
    timers: { setTimeout: (fn, ms) => page.setTimeout(fn, ms), clearTimeout: (handle) => page.clearTimeout(Number(handle)) },
    inputQuiet: createInputQuiet(page),
    mark: createTimingMark(page),
    newUuid: () => crypto.randomUUID(),
  });
  const { timings, uploadStateOf } = shop.scheduler;
  Object.defineProperty(page, 'zelmarDesktopPerf', { value: Object.freeze({ timings, uploadStateOf }) }); // to examine a slow till
  return shop;
}
