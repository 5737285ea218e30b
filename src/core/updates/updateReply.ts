// Reduces the cloud's answer about newer versions to plain texts and safe links, because it is shown on the cashier's screen,
// where links get clicked.

import { ProfileName } from '../../contracts/profile.ts';
import { compareVersions, parseVersion } from '../../rules/updates/version.ts';
import { isRecord, type JsonRecord, recordsOf } from '../../rules/values.ts';
import { isLoopbackOrigin } from '../config/addresses.ts';

export interface ReleaseNote {
  readonly version: string;
  /** yyyy-mm-dd, or empty. */
  readonly date: string;
  readonly title: string;
  readonly items: readonly string[];
  readonly learnMoreUrl: string | null;
  readonly language: string;
}

export interface UpdateReply {
  readonly latestVersion: string | null;
  readonly minimumVersion: string | null;
  readonly forceUpdate: boolean;
  readonly downloadUrl: string | null;
  readonly notes: readonly ReleaseNote[];
}

export interface LinkRule {
  readonly profile: ProfileName;
  /** Their sub-domains are allowed too. */
  readonly linkHosts: readonly string[];
}

export const MAX_NOTES_VERSIONS = 10;
export const MAX_ITEMS = 20;
const TITLE_MAX = 120; // characters, as the next three
const ITEM_MAX = 300;
const LANGUAGE_MAX = 10;
const LINK_MAX = 500;

const NOT_PLAIN = /[\u0000-\u0008\u000b-\u001f\u007f-\u009f<>]/g;

const plain = (value: unknown, max: number) =>
  typeof value === 'string' ? value.replace(NOT_PLAIN, '').trim().slice(0, max) : '';

const versionOf = (value: unknown) => (typeof value === 'string' && parseVersion(value) ? value.trim() : null);

export function safeLink(value: unknown, { profile, linkHosts }: LinkRule): string | null {
  const url = typeof value === 'string' && value.length <= LINK_MAX ? URL.parse(value) : null;
  if (!url || url.username || url.password) return null;
  if (profile === ProfileName.Dev && isLoopbackOrigin(url.href)) return url.href;
  const isOurs = linkHosts.some((host) => url.hostname === host || url.hostname.endsWith(`.${host}`));
  return url.protocol === 'https:' && isOurs ? url.href : null;
}

/** Null when the answer has neither a version nor release notes. */
export function parseUpdateReply(body: unknown, rule: LinkRule): UpdateReply | null {
  if (!isRecord(body)) return null;
  const latestVersion = versionOf(body.latestVersion);
  const given = Array.isArray(body.releaseNotes) ? recordsOf(body.releaseNotes) : recordsOf([body.notes]);
  const notes = given.flatMap((note) => noteOf(note, rule) ?? []);
  if (latestVersion === null && notes.length === 0) return null;
  return {
    latestVersion,
    minimumVersion: versionOf(body.minimumVersion),
    forceUpdate: body.forceUpdate === true,
    downloadUrl: safeLink(body.downloadUrl, rule),
    notes,
  };
}

function noteOf(note: JsonRecord, rule: LinkRule): ReleaseNote | null {
  const version = versionOf(note.version);
  if (version === null) return null;
  const items: unknown[] = Array.isArray(note.items) ? note.items : [];
  return {
    version,
    date: typeof note.date === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(note.date) ? note.date : '',
    title: plain(note.title, TITLE_MAX),
    items: items
      .map((item) => plain(item, ITEM_MAX))
      .filter((item) => item !== '')
      .slice(0, MAX_ITEMS),
    learnMoreUrl: safeLink(note.learnMoreUrl, rule),
    language: plain(note.language, LANGUAGE_MAX) || 'en',
  };
}

/** One note per version, the newest versions first; a new note replaces the old one. */
export function mergeNotes(fresh: readonly ReleaseNote[], stored: readonly ReleaseNote[]): ReleaseNote[] {
  const merged: ReleaseNote[] = [];
  for (const note of [...fresh, ...stored]) {
    if (!merged.some(({ version }) => compareVersions(version, note.version) === 0)) merged.push(note);
  }
  return merged.sort((a, b) => compareVersions(b.version, a.version)).slice(0, MAX_NOTES_VERSIONS);
}
