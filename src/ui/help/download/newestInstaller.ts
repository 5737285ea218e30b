// Finds the newest version of the program, for somebody who downloads it in his browser. The page's host has the installers in one folder,
// with a manifest that names the newest. Nothing is verified here; the program checks the signature when it updates itself.

import { INSTALLER_NAME, MAX_MANIFEST_LENGTH, RELEASE_FORMAT } from '../../../rules/updates/releaseFile.ts';
import { isRecord, parse } from '../../../rules/values.ts';

export type ManifestFault = 'empty' | 'json' | 'format' | 'version' | 'file';

export type CheckedManifest =
  | { readonly ok: true; readonly version: string; readonly file: string; readonly url: string; readonly releasedAt: string }
  | { readonly ok: false; readonly reason: ManifestFault };

export type NewestInstaller =
  /** `version` is empty when the installer was only found under its fixed name. */
  | { readonly status: 'ready'; readonly version: string; readonly url: string; readonly fixedName: boolean }
  | { readonly status: 'none'; readonly reason: 'network' | 'http' | ManifestFault };

const DESKTOP_RELEASE_BASE = '/pos/desktop';
const MANIFEST = 'stable.json';
const FIXED_INSTALLER_NAME = 'Zelmar-POS-Setup-latest.exe';
const CHANNELS: readonly unknown[] = [undefined, null, '', 'stable', 'beta'];
const VERSION = /^\d{1,4}\.\d{1,4}\.\d{1,6}$/;
const DATE_MAX = 40; // characters

const placeIn = (folder: string, file: string) => `${folder.replace(/\/+$/, '')}/${encodeURIComponent(file)}`;

export function checkReleaseManifest(given: string, folder = DESKTOP_RELEASE_BASE): CheckedManifest {
  const refuse = (reason: ManifestFault): CheckedManifest => ({ ok: false, reason });
  const text = given.trim();
  if (text === '' || text.length > MAX_MANIFEST_LENGTH) return refuse('empty');
  const value = parse(text);
  if (value === null && text !== 'null') return refuse('json');
  if (!isRecord(value) || value.format !== RELEASE_FORMAT || !CHANNELS.includes(value.channel)) return refuse('format');
  const { version, file, releasedAt } = value;
  if (typeof version !== 'string' || !VERSION.test(version)) return refuse('version');
  if (typeof file !== 'string' || !INSTALLER_NAME.test(file)) return refuse('file');
  const date = typeof releasedAt === 'string' ? releasedAt.slice(0, DATE_MAX) : '';
  return { ok: true, version, file, url: placeIn(folder, file), releasedAt: date };
}

/** Never fails. */
export async function resolveLatestInstaller(fetchFile: typeof fetch, folder = DESKTOP_RELEASE_BASE): Promise<NewestInstaller> {
  const ask = (file: string, method: 'GET' | 'HEAD') =>
    fetchFile(placeIn(folder, file), { method, cache: 'no-store' }).catch(() => null);

  async function readReleaseManifest(): Promise<CheckedManifest | { readonly ok: false; readonly reason: 'network' | 'http' }> {
    const reply = await ask(MANIFEST, 'GET');
    if (!reply) return { ok: false, reason: 'network' };
    if (!reply.ok) return { ok: false, reason: 'http' };
    const text = await reply.text().catch(() => null);
    return text === null ? { ok: false, reason: 'network' } : checkReleaseManifest(text, folder);
  }

  const manifest = await readReleaseManifest();
  if (manifest.ok) return { status: 'ready', version: manifest.version, url: manifest.url, fixedName: false };
  const reply = await ask(FIXED_INSTALLER_NAME, 'HEAD');
  const isPage = reply?.headers.get('content-type')?.toLowerCase().includes('text/html'); // some hosts send one for a missing file
  if (!reply?.ok || isPage) return { status: 'none', reason: manifest.reason };
  return { status: 'ready', version: '', url: placeIn(folder, FIXED_INSTALLER_NAME), fixedName: true };
}
