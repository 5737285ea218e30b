// The browser's profile folder: ours alone, and emptied before every start, so that nothing a page stored in one run can
// be read in the next. Only the preferences stay: they remember where each kind of window stood.

import { mkdir, readdir, readFile, readlink, rm, writeFile } from 'node:fs/promises';
import { hostname } from 'node:os';
import { join } from 'node:path';
import { onceFree } from '../files/heldFile.ts';
import type { PlatformOptions } from './types.ts';

const LOCKS = ['SingletonLock', 'SingletonSocket', 'SingletonCookie'];
const LOCK_WAIT_MS = 3000; // a browser whose main process was killed ends within 2.5 s
const LOCK_STEP_MS = 50;
const DELETE_TRIES = 9; // on Windows a killed browser holds its files for seconds; each wait is 0.1 s longer: 4.5 s in all

type Tree = { [key: string]: unknown };

const PREFERENCES: Tree = {
  credentials_enable_service: false, // else the browser offers to save the password after a sign-in
  autofill: { profile_enabled: false, credit_card_enabled: false },
  translate: { enabled: false },
  browser: { enable_spellchecking: false },
  spellcheck: { dictionaries: [] },
  printing: {
    print_preview_sticky_settings: {
      // Backgrounds are printed; date and address in the margins are not.
      appState: JSON.stringify({
        version: 2,
        recentDestinations: [],
        isHeaderFooterEnabled: false,
        isCssBackgroundEnabled: true,
      }),
    },
  },
};

/**
 * Only under the single-instance lock: a running browser's profile must not be touched. What another program holds for good goes at the next
 * start: a till that doesn't open costs more.
 */
export async function prepareProfile(dir: string, log: PlatformOptions['log'], remove = rm): Promise<void> {
  const leave = (error: unknown) => log('profile.notPrepared', { error: String(error) });
  await mkdir(dir, { recursive: true, mode: 0o700 });
  await waitForLastBrowser(dir);
  const preferences = merge(await storedPreferences(join(dir, 'Default', 'Preferences')), PREFERENCES);
  await Promise.all(
    (await readdir(dir)).map((name) =>
      remove(join(dir, name), { recursive: true, force: true, maxRetries: DELETE_TRIES }).catch(leave),
    ),
  );
  await onceFree(() => mkdir(join(dir, 'Default'), { recursive: true }));
  await onceFree(() => writeFile(join(dir, 'Default', 'Preferences'), JSON.stringify(preferences))).catch(leave);
}

/**
 * The lock is a link to "computer-process". It stays after a kill, and the browser asks whether to unlock the profile when
 * the computer's name has changed since; so it must go, but not before its process has.
 */
async function waitForLastBrowser(dir: string): Promise<void> {
  const owner = await readlink(join(dir, LOCKS[0]!)).catch(() => null);
  const cut = owner?.lastIndexOf('-') ?? -1;
  if (owner && owner.slice(0, cut) === hostname()) {
    const pid = Number(owner.slice(cut + 1));
    for (let waited = 0; waited < LOCK_WAIT_MS && isAlive(pid); waited += LOCK_STEP_MS) {
      await new Promise((done) => setTimeout(done, LOCK_STEP_MS));
    }
  }
  await Promise.all(LOCKS.map((lock) => rm(join(dir, lock), { force: true })));
}

function isAlive(pid: number): boolean {
  try {
    process.kill(pid, 0);
    return true;
  } catch {
    return false;
  }
}

async function storedPreferences(path: string): Promise<Tree> {
  try {
    const stored: unknown = JSON.parse(await readFile(path, 'utf8'));
    return isTree(stored) ? stored : {};
  } catch {
    return {}; // none yet, or cut off by a crash: the browser would start afresh too
  }
}

const isTree = (value: unknown): value is Tree => typeof value === 'object' && value !== null && !Array.isArray(value);

function merge(stored: Tree, ours: Tree): Tree {
  const merged = { ...stored };
  for (const [key, value] of Object.entries(ours)) {
    const old = merged[key];
    merged[key] = isTree(value) ? merge(isTree(old) ? old : {}, value) : value;
  }
  return merged;
}

/** Has the browser kept size and place of a window with this start address? It files them under the address's last part. */
export async function remembersPlace(dir: string, start: string): Promise<boolean> {
  const { browser } = await storedPreferences(join(dir, 'Default', 'Preferences'));
  const places = isTree(browser) ? browser.app_window_placement : undefined;
  return isTree(places) && `_${start.slice(start.indexOf(':') + 1)}` in places;
}
