// The ids of the demo shop's records are made from their day and their place in it, so they are the same whenever the sandbox is
// started.

import type { Day, OpenShop } from './plan.ts';

const IDS_A_DAY = 1000; // so that demo ids stay below 10 million until 2047
const IDS_A_SEED = 100;
const SEEDS = IDS_A_DAY / IDS_A_SEED; // each seed has its own ids, because a till may have stored two demo shops

/** Records that `run` creates get the ids of this day and place, at most one of each kind. */
export function inPlace({ cloud, uuid, seed }: OpenShop, day: Day, place: number, run: () => void): void {
  const { nextId, nextUuid } = cloud;
  const id = day * IDS_A_DAY + ((seed - 1) % SEEDS) * IDS_A_SEED + place;
  const given = new Set<string>();
  let uuids = 0;
  cloud.nextId = (kind) => {
    if (given.has(kind)) throw new Error(`a second ${kind} in one place of the demo shop's day`);
    given.add(kind);
    return id;
  };
  cloud.nextUuid = () => {
    uuids += 1;
    return uuid(day, `made/${id}/${uuids}`);
  };
  try {
    run();
  } finally {
    Object.assign(cloud, { nextId, nextUuid });
  }
}
