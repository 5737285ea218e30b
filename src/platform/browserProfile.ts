// The browser's profile folder: used by this program only, and emptied before every start, so that nothing a page stored in one
// run can be read in the next. Only the preferences are kept, because they hold the size and place of each kind of window.

import { mkdir, readdir, readFile, readlink, rm, writeFile } from 'node:fs/promises';
import { hostname } from 'node:os';
import { join } from 'node:path';
import { onceFree } from '../files/heldFile.ts';
import type { PlatformOptions } from './types.ts';

const LOCKS = ['SingletonLock', 'SingletonSocket', 'SingletonCookie'];
const LOCK_WAIT_MS = 3000; // after the main process was killed, its browser exits within 2.5 s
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
 * Call it only while holding the single-instance lock: the profile of a running browser must not be touched. Files that another
 * program keeps open are left for the next start, because a till that doesn't open is worse.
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
 * The browser's lock is a symbolic link to "computer-process". It is left behind when the browser is killed, and if the
 * computer's name has changed since, the browser asks whether to unlock the profile. So the link must be deleted, but not before
 * its process has ended.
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
    return {}; // no preferences yet, or a file cut off by a crash: the browser would start with new ones too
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

/** Whether the browser has stored a place for windows with this start address. Its key is the address without the scheme. */
export async function remembersPlace(dir: string, start: string): Promise<boolean> {
  const { browser } = await storedPreferences(join(dir, 'Default', 'Preferences'));
  const places = isTree(browser) ? browser.app_window_placement : undefined;
  return isTree(places) && `_${start.slice(start.indexOf(':') + 1)}` in places;
}
