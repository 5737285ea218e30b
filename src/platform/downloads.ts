// Files that a page offers for download. The browser's own Save box would have its own title and folder; so the browser saves
// each file into a private folder, and the complete file is then moved to where the user wants it.
//
// Takes: the visible browser, the program's windows, the Save box, the program's rules, and the private folder.

import { createReadStream, promises } from 'node:fs';
import { mkdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { moveFile } from '../files/moveFile.ts';
import { writeWhole } from '../files/wholeFile.ts';
import type { Addresses } from './addresses.ts';
import type { Client, EventData } from './pipeClient.ts';
import type { Dialogs, PageWindow, PlatformOptions, SaveOptions } from './types.ts';
import type { VisibleBrowser } from './visibleBrowser.ts';
import type { OwnWindows } from './windows.ts';

export interface DownloadsDeps {
  readonly browser: Pick<VisibleBrowser, 'prepare'>;
  readonly windows: Pick<OwnWindows, 'all' | 'focused' | 'linkOf' | 'onLink'>;
  readonly addresses: Addresses;
  readonly save: Dialogs['save'];
  readonly options: Pick<PlatformOptions, 'rules' | 'log'>;
  /** Emptied at the start: nobody needs a file that is left in it. */
  readonly folder: string;
  readonly remove?: typeof rm;
}

interface Wanted {
  readonly where: SaveOptions;
  readonly window: PageWindow | null;
}

const HELD_STEPS_MS = [100, 200, 400]; // a virus scanner may keep a new file open for a moment
const TYPES_KEPT = 500; // object URLs whose MIME type is remembered; a page makes many of them for its pictures

/** Settles when the browser knows the folder. */
export async function serveDownloads(deps: DownloadsDeps): Promise<void> {
  const { browser, windows, addresses, save, options, folder, remove = rm } = deps;
  const { rules, log } = options;
  const types = new Map<string, string>(); // MIME type by object URL, the oldest first
  const wanted = new Map<string, Wanted>(); // by the browser's id of the download

  windows.onLink((_, link) => {
    link.onWord((word) => {
      if (word.kind !== 'objectUrl') return;
      types.set(word.url, word.mime);
      if (types.size > TYPES_KEPT) types.delete(types.keys().next().value!);
    });
  });

  const windowOf = (frameId: string) =>
    windows.all().find((w) => windows.linkOf(w)?.page.targetId === frameId) ?? windows.focused() ?? windows.all()[0] ?? null;

  function begin(client: Client, { frameId, guid, url, suggestedFilename }: EventData<'Browser.downloadWillBegin'>): void {
    const mime = types.get(url) ?? /^data:([^;,]*)/.exec(url)?.[1] ?? '';
    const where = rules.download({ url: outerForm(url, addresses), name: suggestedFilename, mime });
    if (where) wanted.set(guid, { where, window: windowOf(frameId) });
    else client.send('Browser.cancelDownload', { guid }).catch(() => {}); // complete already
  }

  async function finish({ guid, state }: EventData<'Browser.downloadProgress'>): Promise<void> {
    if (state === 'inProgress') return;
    const file = join(folder, guid);
    const download = wanted.get(guid);
    wanted.delete(guid);
    let end: Parameters<typeof rules.downloaded> = ['interrupted', null];
    if (download) {
      try {
        if (state === 'canceled') throw new Error('the browser gave it up');
        const target = await save(download.window, download.where);
        if (target !== null) await moveWhole(file, target);
        end = target === null ? ['cancelled', null] : ['completed', target];
      } catch (error) {
        log('download.failed', { error: String(error) });
      }
    }
    await clear(file);
    if (download) rules.downloaded(...end);
  }

  /** Never rejects: a file that can't be deleted now is deleted at the next start. */
  async function clear(path: string): Promise<void> {
    const tryIt = () => remove(path, { recursive: true, force: true });
    for (const ms of HELD_STEPS_MS) {
      const isGone = await tryIt().then(
        () => true,
        () => false,
      );
      if (isGone) return;
      await sleep(ms);
    }
    await tryIt().catch((error: unknown) => log('download.notCleared', { error: String(error) }));
  }

  await clear(folder);
  await mkdir(folder, { recursive: true, mode: 0o700 });
  await browser.prepare(async (client) => {
    client.on('Browser.downloadWillBegin', (download) => begin(client, download));
    client.on('Browser.downloadProgress', (progress) => {
      finish(progress);
    });
    await client.send('Browser.setDownloadBehavior', { behavior: 'allowAndName', downloadPath: folder, eventsEnabled: true });
  });
}

/** An object URL is "blob:" followed by the address of the page that made it. */
const outerForm = (url: string, { toOuter }: Addresses) =>
  url.startsWith('blob:') ? `blob:${toOuter(url.slice(5))}` : toOuter(url);

/** Nothing half-written ever stands at the target, not even when the disk is full or the stick is pulled out. */
async function moveWhole(file: string, target: string): Promise<void> {
  try {
    await moveFile(promises, file, target);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EXDEV') throw error;
    await writeWhole(promises, target, createReadStream(file)); // on another disk
  }
}
