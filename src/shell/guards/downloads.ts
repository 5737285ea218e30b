// Saves files that a page offers: reports, receipts and pictures, made by the page or sent by the server. Everything else is
// refused, above all files that the system would run.

import { existsSync, readFileSync } from 'node:fs';
import { dirname, isAbsolute, join } from 'node:path';
import { quietly } from '../../core/quietly.ts';
import type { Dialogs, PageWindow, Rules, SaveOptions } from '../../platform/index.ts';
import { isRecord, parse } from '../../rules/values.ts';
import { writeSmallFile } from '../smallFile.ts';
import { APP_PREFIX, isApiOrigin, isAppUrl } from './addressKinds.ts';
import type { GuardProfile } from './guardProfile.ts';

export interface DownloadsDeps {
  readonly profile: GuardProfile;
  readonly dialogs: Pick<Dialogs, 'box'>;
  readonly appWindow: () => PageWindow | null;
  /** Where the first download goes. */
  readonly downloadsDir: string;
}

export type Download = Parameters<Rules['download']>[0];

export type DownloadPlan =
  | { readonly ok: true; readonly filename: string; readonly ext: string; readonly filters: SaveOptions['filters'] }
  | {
      readonly ok: false;
      readonly reason: 'invalid-url' | 'source-not-allowed' | 'type-not-allowed' | 'reserved-name';
    };

export const DOWNLOAD_FOLDER_FILE = 'download-folder.json';

const DOWNLOAD_TYPES: ReadonlyMap<string, string> = new Map([
  ['xlsx', 'Excel workbook'],
  ['xls', 'Excel workbook'],
  ['csv', 'CSV file'],
  ['pdf', 'PDF document'],
  ['png', 'PNG image'],
  ['jpg', 'JPEG image'],
  ['jpeg', 'JPEG image'],
  ['webp', 'WebP image'],
  ['txt', 'Text file'],
  ['json', 'JSON file'],
]);

const DOWNLOAD_MIME_EXT: ReadonlyMap<string, string> = new Map([
  ['application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', 'xlsx'],
  ['application/vnd.ms-excel', 'xls'],
  ['text/csv', 'csv'],
  ['application/pdf', 'pdf'],
  ['image/png', 'png'],
  ['image/jpeg', 'jpg'],
  ['image/webp', 'webp'],
  ['text/plain', 'txt'],
  ['application/json', 'json'],
]);

const NAME_READ = 1000; // characters; no file system takes a longer name
const NAME_LENGTH = 150;
const STEM_LENGTH = 140; // leaves room for the extension that is put behind
const WINDOWS_DEVICE = /^(con|prn|aux|nul|(com|lpt)[0-9])(\.|$)/i;

export function downloadPlan({ url, name, mime }: Download, profile: GuardProfile): DownloadPlan {
  if (!URL.canParse(url)) return { ok: false, reason: 'invalid-url' };
  if (!isAllowedSource(url, profile)) return { ok: false, reason: 'source-not-allowed' };
  const given = fileNameOf(name);
  const ownExt = /\.([a-z0-9]{1,8})$/i.exec(given)?.[1]?.toLowerCase() ?? '';
  const isKnown = DOWNLOAD_TYPES.has(ownExt);
  // The extension of the real type is added at the end, so that a program can't pass for a report.
  const ext = isKnown ? ownExt : (DOWNLOAD_MIME_EXT.get((mime.split(';')[0] ?? '').trim().toLowerCase()) ?? '');
  const typeName = DOWNLOAD_TYPES.get(ext);
  if (!typeName) return { ok: false, reason: 'type-not-allowed' };
  const filename = isKnown ? given : `${given.slice(0, STEM_LENGTH) || 'file'}.${ext}`;
  if (WINDOWS_DEVICE.test(filename)) return { ok: false, reason: 'reserved-name' };
  return { ok: true, filename, ext, filters: [{ name: typeName, extensions: [ext] }] };
}

function isAllowedSource(url: string, profile: GuardProfile): boolean {
  const lowered = url.toLowerCase();
  return lowered.startsWith(`blob:${APP_PREFIX}`) || lowered.startsWith('data:') || isAppUrl(url) || isApiOrigin(url, profile);
}

const fileNameOf = (name: string) =>
  name
    .replace(/^.*[/\\]/s, '')
    .slice(0, NAME_READ) // shortened before the ends are trimmed: on a long row of blanks, trimming takes quadratic time
    .replace(/[\u0000-\u001f\u007f<>:"|?*]/g, '')
    .replace(/^[.\s]+|[.\s]+$/g, '')
    .slice(0, NAME_LENGTH);

export function createDownloads(deps: DownloadsDeps): Pick<Rules, 'download' | 'downloaded'> {
  const { profile, dialogs, appWindow, downloadsDir } = deps;
  const folderFile = join(profile.userDataDir, DOWNLOAD_FOLDER_FILE);

  function tell(type: 'info' | 'warning', message: string, detail: string): void {
    dialogs.box(appWindow(), { type, message, detail, buttons: ['OK'] }).catch(() => {}); // the user has nothing to choose
  }

  function lastFolder(): string | null {
    const stored = quietly(() => parse(readFileSync(folderFile, 'utf8')), 'ENOENT');
    const dir = isRecord(stored) ? stored.dir : null;
    return typeof dir === 'string' && isAbsolute(dir) && existsSync(dir) ? dir : null;
  }

  return Object.freeze({
    download(download) {
      const plan = downloadPlan(download, profile);
      if (!plan.ok) {
        tell('info', "This file can't be saved.", 'Only reports, receipts and images can be saved from the app.');
        return null;
      }
      const defaultPath = join(lastFolder() ?? downloadsDir, plan.filename);
      return { title: 'Save file', defaultPath, filters: plan.filters };
    },
    downloaded(end, path) {
      if (end === 'interrupted') {
        tell('warning', 'The file was not saved.', 'Check the folder and the free space, then try again.');
      }
      if (end === 'completed' && path !== null) {
        quietly(() => writeSmallFile(folderFile, JSON.stringify({ dir: dirname(path) }))); // for the next download
      }
    },
  } satisfies Pick<Rules, 'download' | 'downloaded'>);
}
