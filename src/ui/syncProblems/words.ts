// The page's own texts in its language, with separate forms for one and for many.

import { catalogText } from '../locales/catalogText.ts';
import { type TextValues, withOneSuffix } from '../locales/fillText.ts';
import { syncProblemsStrings } from '../locales/syncProblems/catalog.ts';
import type { SyncProblemsKey } from '../locales/syncProblems/english.ts';
import type { Note } from './desk.ts';

export interface Words {
  (key: SyncProblemsKey, values?: TextValues): string;
  counted(key: SyncProblemsKey, count: number, values?: TextValues): string;
  noted(note: Note): string;
}

export function createWords(language: string): Words {
  const say = (key: string, values?: TextValues) => catalogText(syncProblemsStrings, language, key, values);
  const counted: Words['counted'] = (key, n, values) => say(withOneSuffix(key, n), { ...values, n });
  const noted: Words['noted'] = (note) => {
    if ('words' in note) return note.words;
    const { key, count, file } = note;
    return count === undefined ? say(key) : counted(key, count, { file: file ?? say('theFile') });
  };
  return Object.assign((key: SyncProblemsKey, values?: TextValues) => say(key, values), { counted, noted });
}
