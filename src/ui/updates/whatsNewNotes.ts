// Reads the notes of a version, from the server or the program's own files. They are shown in a dialog over the till, so entries that are
// not text are left out and long ones are cut.

import type { UpdateBridge } from '../../contracts/desktopBridge.ts';
import type { Log } from '../../contracts/log.ts';
import { isRecord } from '../../rules/values.ts';

export interface WhatsNewNotes {
  readonly version: string;
  /** May be empty. */
  readonly title: string;
  readonly items: readonly string[];
}

const VERSION = /^\d{1,4}(?:\.\d{1,4}){1,3}(?:[-+][A-Za-z0-9.-]{1,20})?$/;
const MAX_ITEMS = 30;
const ITEM_CHARS = 300;
const TITLE_CHARS = 120;

export function cleanVersion(text: unknown): string | null {
  const version = typeof text === 'string' ? text.trim() : '';
  return VERSION.test(version) ? version : null;
}

const shortTextOf = (value: unknown, chars: number) => (typeof value === 'string' ? value.trim().slice(0, chars) : '');

/** Null when there is nothing to show. */
export function sanitizeWhatsNew(value: unknown): WhatsNewNotes | null {
  if (!isRecord(value)) return null;
  const version = cleanVersion(value.version);
  const given = [value.notes, value.items].find((list): list is unknown[] => Array.isArray(list)) ?? [];
  const items = given
    .map((item) => shortTextOf(item, ITEM_CHARS))
    .filter((item) => item !== '')
    .slice(0, MAX_ITEMS);
  return version === null || items.length === 0 ? null : { version, title: shortTextOf(value.title, TITLE_CHARS), items };
}

/** The notes of `version`, or of the running version when it is null. Null when there are none or they can't be loaded. */
export async function fetchWhatsNew(
  updates: Pick<UpdateBridge, 'whatsNew'>,
  version: string | null,
  log: Log,
): Promise<WhatsNewNotes | null> {
  try {
    return sanitizeWhatsNew(await updates.whatsNew(version ?? undefined));
  } catch (error) {
    log('updates.noNotes', { error: String(error) });
    return null;
  }
}
