// Writing the demo shop's half year of bills takes longer than a till should wait for its first answer. So it is written in parts
// after the first calls, and a call that reads the bills waits until all are written.

import type { Cloud } from '../state/cloud.ts';
import { GROCERY_UTC_OFFSET, KIOSK_UTC_OFFSET } from './businesses.ts';
import { GROCERY_STOCK_KEYS } from './groceryCatalog.ts';
import { groceryDays } from './history/groceryDays.ts';
import { kioskDays } from './history/kioskDays.ts';
import { placeOpenOrders } from './history/onlineDays.ts';
import { emptyShelves } from './history/openingStock.ts';
import { openShop } from './history/plan.ts';
import { gatherPoints } from './history/regulars.ts';
import { writeHistory } from './history/writeHistory.ts';
import { KIOSK_STOCK_KEYS } from './kioskCatalog.ts';
import { GROCERY_ID, KIOSK_ID } from './people.ts';

export interface Past {
  /** Writes a few days more; false when nothing is left. */
  writeOn(): boolean;
  finish(): void;
}

export const NO_PAST: Past = Object.freeze({ writeOn: () => false, finish() {} });

function* pastOf(cloud: Cloud, now: number): Generator<void, void> {
  const { seed } = cloud;
  for (const [businessId, utcOffset] of [
    [GROCERY_ID, GROCERY_UTC_OFFSET],
    [KIOSK_ID, KIOSK_UTC_OFFSET],
  ] as const) {
    const business = cloud.businesses.get(businessId);
    if (!business) continue;
    const shop = openShop(cloud, business, seed, utcOffset);
    const fillShelves = emptyShelves(shop);
    if (businessId === GROCERY_ID) {
      gatherPoints(shop, now);
      yield* writeHistory(shop, groceryDays(seed, GROCERY_STOCK_KEYS), 0, now);
      placeOpenOrders(shop, now);
    } else {
      yield* writeHistory(shop, kioskDays(seed, KIOSK_STOCK_KEYS), 80, now);
    }
    fillShelves();
  }
}

/** The past bills of the demo shop that the cloud was just filled with. */
export function pastUntil(cloud: Cloud, now: number): Past {
  if (cloud.seed === 0) return NO_PAST;
  const days = pastOf(cloud, now);
  const writeOn = () => days.next().done !== true;
  return Object.freeze({
    writeOn,
    finish() {
      while (writeOn());
    },
  });
}
