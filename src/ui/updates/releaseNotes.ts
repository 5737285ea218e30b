// Reads the release notes of all editions from a file that people write by hand. A release with a mistake is left out while the others are
// still shown; the mistakes are described in plain text for the authors of the file.

import { isRecord, type JsonRecord, parse, recordOf } from '../../rules/values.ts';
import type { PageStore } from '../base/pageStore.ts';

export const RELEASE_PLATFORMS = Object.freeze(['web', 'android', 'desktop'] as const);
export type ReleasePlatform = (typeof RELEASE_PLATFORMS)[number];

export const NOTE_GROUPS = Object.freeze(['new', 'improved', 'fixed'] as const);
export type NoteGroup = (typeof NOTE_GROUPS)[number];

export const RELEASE_NOTES_FILE = 'release-notes.json';

export interface ReleaseNote {
  readonly text: string;
  readonly platforms: readonly ReleasePlatform[];
  /** Comes with the next update of the app. */
  readonly coming: boolean;
}

export interface Release {
  readonly id: string;
  /** "2026-12-30". */
  readonly date: string;
  readonly title: string;
  readonly platforms: readonly ReleasePlatform[];
  /** Groups without notes are left out. */
  readonly groups: readonly { readonly key: NoteGroup; readonly items: readonly ReleaseNote[] }[];
}

export type CurrentVersions = Partial<Readonly<Record<ReleasePlatform, string>>>;

export type LoadedNotes =
  | { readonly ok: true; readonly releases: readonly Release[]; readonly current: CurrentVersions }
  | { readonly ok: false; readonly reason: 'network' | 'http' | 'json' };

const LAST_SEEN = 'releaseNotes.lastSeenId';
const ID = /^[a-z0-9][a-z0-9-]{2,60}$/;
const VERSION = /^\d{1,4}\.\d{1,4}\.\d{1,6}$/;
const RELEASE_FIELDS: readonly string[] = ['id', 'date', 'title', 'platforms', ...NOTE_GROUPS];
const NOTE_FIELDS: readonly string[] = ['text', 'platforms', 'coming'];

const listOf = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : []);
const isBlank = (value: unknown) => typeof value !== 'string' || value.trim() === '';
const isPlatform = (value: unknown) => RELEASE_PLATFORMS.some((platform) => platform === value);
/** In their usual order, each once. */
const platformsIn = (list: unknown) => RELEASE_PLATFORMS.filter((platform) => listOf(list).includes(platform));

function isRealDay(value: unknown): boolean {
  if (typeof value !== 'string' || !/^\d{4}-\d{2}-\d{2}$/.test(value)) return false;
  const day = new Date(`${value}T00:00:00Z`);
  return !Number.isNaN(day.getTime()) && day.toISOString().startsWith(value);
}

const unknownFields = (record: JsonRecord, known: readonly string[]) =>
  Object.keys(record)
    .filter((field) => !known.includes(field))
    .map((field) => `unknown field "${field}"`);

function problemsOfNote(note: unknown, ofRelease: unknown): readonly string[] {
  if (!isRecord(note)) return ['is not an object'];
  const { text, platforms, coming } = note;
  const problems = isBlank(text) ? ['text is empty'] : [];
  if (platforms !== undefined && listOf(platforms).length === 0) problems.push('platforms is empty');
  for (const platform of listOf(platforms)) {
    if (!isPlatform(platform)) problems.push(`unknown platform "${platform}"`);
    else if (Array.isArray(ofRelease) && !ofRelease.includes(platform)) {
      problems.push(`platform "${platform}" is not on the release`);
    }
  }
  if (coming !== undefined && typeof coming !== 'boolean') problems.push('coming must be true or false');
  return [...problems, ...unknownFields(note, NOTE_FIELDS)];
}

/** The mistakes in an entry; empty when there are none. */
export function validateRelease(entry: unknown): readonly string[] {
  if (!isRecord(entry)) return ['is not an object'];
  const { id, date, title, platforms } = entry;
  const named = listOf(platforms);
  const problems: string[] = [];
  if (typeof id !== 'string' || !ID.test(id)) problems.push('id must be lower-case letters, digits and "-"');
  if (!isRealDay(date)) problems.push('date must be a real day yyyy-MM-dd');
  if (isBlank(title)) problems.push('title is empty');
  if (named.length === 0) problems.push('platforms is empty');
  problems.push(...named.filter((platform) => !isPlatform(platform)).map((platform) => `unknown platform "${platform}"`));
  if (new Set(named).size < named.length) problems.push('a platform is listed twice');
  problems.push(...unknownFields(entry, RELEASE_FIELDS));
  for (const key of NOTE_GROUPS) {
    if (entry[key] !== undefined && !Array.isArray(entry[key])) problems.push(`${key} must be a list`);
    for (const [at, note] of listOf(entry[key]).entries()) {
      problems.push(...problemsOfNote(note, platforms).map((problem) => `${key}[${at}] ${problem}`));
    }
  }
  if (NOTE_GROUPS.every((key) => listOf(entry[key]).length === 0)) problems.push('has no items');
  return problems;
}

function releaseOf(entry: JsonRecord): Release {
  const noteOf = ({ text, platforms, coming }: JsonRecord): ReleaseNote => ({
    text: String(text).trim(),
    platforms: platformsIn(platforms ?? entry.platforms),
    coming: coming === true,
  });
  return {
    id: String(entry.id),
    date: String(entry.date),
    title: String(entry.title).trim(),
    platforms: platformsIn(entry.platforms),
    groups: NOTE_GROUPS.map((key) => ({ key, items: listOf(entry[key]).filter(isRecord).map(noteOf) })).filter(
      ({ items }) => items.length > 0,
    ),
  };
}

/** Newest first; those of one day as the file has them. */
export const normaliseReleases = (file: JsonRecord): readonly Release[] =>
  listOf(file.releases)
    .filter(isRecord)
    .filter((entry) => validateRelease(entry).length === 0)
    .map(releaseOf)
    .sort((one, other) => (one.date === other.date ? 0 : one.date > other.date ? -1 : 1));

export function currentVersionsOf({ current }: JsonRecord): CurrentVersions {
  const versions = recordOf(current);
  return Object.fromEntries(
    RELEASE_PLATFORMS.map((platform) => [platform, versions[platform]]).filter(
      (entry): entry is [ReleasePlatform, string] => typeof entry[1] === 'string' && VERSION.test(entry[1]),
    ),
  );
}

/** Never fails. */
export async function loadReleaseNotes(fetchFile: typeof fetch, url: string): Promise<LoadedNotes> {
  const reply = await fetchFile(url, { cache: 'no-cache' }).catch(() => null);
  if (!reply) return { ok: false, reason: 'network' };
  if (!reply.ok) return { ok: false, reason: 'http' };
  const file = parse(await reply.text().catch(() => ''));
  if (!isRecord(file) || !Array.isArray(file.releases)) return { ok: false, reason: 'json' };
  return { ok: true, releases: normaliseReleases(file), current: currentVersionsOf(file) };
}

export const newestReleaseId = (releases: readonly Release[]): string => releases[0]?.id ?? '';

export const readLastSeenRelease = (store: Pick<PageStore, 'get'>): string => store.get(LAST_SEEN) ?? '';

export function writeLastSeenRelease(store: Pick<PageStore, 'set'>, id: string): void {
  if (id !== '') store.set(LAST_SEEN, id);
}

export const hasNewRelease = (newestId: string, lastSeenId: string): boolean => newestId !== '' && newestId !== lastSeenId;

/** The date of the last release with a change for this platform; empty when there is none. */
export function lastUpdatedOn(releases: readonly Release[], platform: ReleasePlatform): string {
  const hasArrived = ({ groups }: Release) =>
    groups.some(({ items }) => items.some(({ platforms, coming }) => !coming && platforms.includes(platform)));
  return releases.find(hasArrived)?.date ?? '';
}

export function filterReleasesByPlatform(releases: readonly Release[], platform: ReleasePlatform | 'all'): readonly Release[] {
  if (platform === 'all') return releases;
  return releases
    .map((release) => ({
      ...release,
      groups: release.groups
        .map(({ key, items }) => ({ key, items: items.filter(({ platforms }) => platforms.includes(platform)) }))
        .filter(({ items }) => items.length > 0),
    }))
    .filter(({ groups }) => groups.length > 0);
}
