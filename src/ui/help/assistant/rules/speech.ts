// Decides what is read aloud and with which voice, and which message follows when the microphone has heard nothing.

import type { TextKey } from '../../../locales/english/dictionary.ts';
import type { AnswerView } from './answerView.ts';
import { baseLanguage } from './voiceLanguage.ts';

/** As the browser lists them. */
export interface Voice {
  readonly lang: string;
  readonly localService: boolean;
}

export const READ_ALOUD_KEY = 'zelmar.askai.readAloud';
export const GREETING_CHIP = Object.freeze({ intent: 'TotalSales', period: 'today' });

const GREET_INTERVAL_MS = 5 * 60_000;
const PIECE_CHARS = 160; // engines stop in the middle of much longer ones
const SHORTEST_PIECE = 40;

export function pickVoice<V extends Voice>(voices: readonly V[], lang: string): V | null {
  const speaking = voices.filter((voice) => baseLanguage(voice.lang) === baseLanguage(lang));
  const indian = speaking.filter((voice) => /[-_]in$/i.test(voice.lang));
  const preferred = indian.length > 0 ? indian : speaking;
  return preferred.find(({ localService }) => localService) ?? preferred[0] ?? null;
}

/** Browsers load their list of voices late, so an empty list says nothing yet. */
export const canReadAloud = (hasSpeech: boolean, voices: readonly Voice[] | null | undefined, lang: string): boolean =>
  hasSpeech && (!voices || voices.length === 0 || pickVoice(voices, lang) !== null);

const SENTENCE_END = /[.!?\n।|]/;
const SOFT_END = /[,;:\s]/;
const BLANK = /\s/;

/** The position after the last break within the first `length` characters that is a space or has one after it; 0 when there is none. */
function cutAfter(words: string, length: number, end: RegExp): number {
  for (let at = length - 2; at >= 0; at -= 1) {
    const [here = '', next = ''] = [words[at], words[at + 1]];
    if (end.test(here) && (BLANK.test(here) || BLANK.test(next))) return at + 1;
  }
  return 0;
}

export function speechPieces(words: string, wanted = PIECE_CHARS): readonly string[] {
  const length = Math.max(SHORTEST_PIECE, wanted);
  const pieces: string[] = [];
  let rest = words.trim();
  while (rest.length > length) {
    const cuts = [cutAfter(rest, length, SENTENCE_END), cutAfter(rest, length, SOFT_END), length];
    const cut = cuts.find((place) => place >= length / 3) ?? length;
    pieces.push(rest.slice(0, cut).trim());
    rest = rest.slice(cut).trim();
  }
  return [...pieces, rest].filter((piece) => piece !== '');
}

const MIC_ERRORS: Readonly<Record<string, TextKey | null>> = Object.freeze({
  'not-allowed': 'assistant.micBlocked',
  'service-not-allowed': 'assistant.micBlocked',
  'audio-capture': 'assistant.micBlocked',
  network: 'assistant.offline',
  'no-speech': 'assistant.micNoSpeech',
  'language-not-supported': 'assistant.micLangMissing',
  aborted: null,
});

/** The message for an error of the microphone; null when none is needed. */
export const micErrorKey = (error: string): TextKey | null =>
  Object.hasOwn(MIC_ERRORS, error) ? (MIC_ERRORS[error] ?? null) : 'assistant.micNoSpeech';

/** Both times in epoch ms; `lastGreeting` is null before the first. */
export const greetingDue = (messages: number, lastGreeting: number | null, now: number): boolean =>
  messages === 0 || !lastGreeting || now - lastGreeting >= GREET_INTERVAL_MS;

export const readAloudStored = (stored: string | null): boolean => stored === '1';

export interface SpeakingMoment {
  readonly canSpeak: boolean;
  readonly readAloud: boolean;
  /** True when the user has asked nothing, as for the greeting. */
  readonly auto: boolean;
  readonly sameLang: boolean;
}

export const shouldSpeak = ({ canSpeak, readAloud, auto, sameLang }: SpeakingMoment): boolean =>
  canSpeak && readAloud && !auto && sameLang;

export const nextMissCount = (misses: number, { isMiss }: Pick<AnswerView, 'isMiss'>): number => (isMiss ? misses + 1 : 0);

/** The prepared questions mention UPI, the Indian payment system. */
export const paymentWordForCountry = (words: string, isIndia: boolean): string =>
  isIndia ? words : words.replace(/\bUPI\b/g, 'QR');
