// Loads the computer's key at the start. When the key can't be read any more, the shop's data is locked, and only the user can
// decide to start with a fresh copy.

import type { AppDialogs } from '../appDialogs.ts';
import type { KeyProvider, KeyResult } from '../worker/keyProvider.ts';
import { dataNotOpened, StartRefused } from './startRefused.ts';

export interface DeviceKeyDeps {
  readonly keys: KeyProvider;
  readonly dialogs: Pick<AppDialogs, 'box'>;
  /** Renamed together with the key file when the user starts afresh. */
  readonly dbFile: string;
  readonly now: () => number;
}

/** Settles when the provider has the key; it is not kept here. */
export async function requireDeviceKey({ keys, dialogs, dbFile, now }: DeviceKeyDeps): Promise<void> {
  const found = await keys.load().catch((error: unknown) => {
    throw dataNotOpened(error);
  });
  if (found.state === 'refused') throw new StartRefused(found.message);
  if (found.state === 'ready') return void found.key.fill(0);

  await choose('Local data locked', found.message, ['Quit', 'Start a fresh local copy']);
  const kept = 'The locked copy is kept on this computer and is never deleted.';
  await choose('Start a fresh local copy?', kept, ['Cancel', 'Start fresh']);
  const fresh = await keys.startFresh({ dbFile, now: new Date(now()) }).then(
    ({ result }): KeyResult | null => result,
    () => null,
  );
  if (fresh?.state !== 'ready') throw new StartRefused('The app could not create a new local copy.');
  fresh.key.fill(0);

  /** The first button ends the program and leaves every file as it was. */
  async function choose(message: string, detail: string, buttons: string[]): Promise<void> {
    const answer = await dialogs.box(null, { type: 'warning', message, detail, buttons, defaultId: 0, cancelId: 0 });
    if (answer !== 1) throw new StartRefused('', 0);
  }
}
