// The settings of the menu on the television, as the server stores them. The page on the television reads the same record, so
// values that it doesn't know are replaced here.

import { recordOf } from '../../../values.ts';
import { isHexColour } from './colours.ts';

export const TV_DESIGNS = Object.freeze([1, 2, 3, 4, 5, 6, 7, 8, 9, 10] as const);
export type TvDesign = (typeof TV_DESIGNS)[number];
export const TV_SPEEDS = Object.freeze([5, 8, 12, 20] as const); // seconds a product
export const TV_EFFECTS = Object.freeze(['fade', 'slide', 'zoom'] as const);
export const TV_THEMES = Object.freeze(['dark', 'light'] as const);
export const TV_MENU_LANGUAGES = Object.freeze(['en', 'hi', 'ta', 'te', 'kn', 'mr', 'ar'] as const);
export type TvLanguage = (typeof TV_MENU_LANGUAGES)[number];

export interface TvRecord {
  readonly design: TvDesign;
  /** Empty for the store's own colour. */
  readonly color: string;
  readonly theme: (typeof TV_THEMES)[number];
  readonly speed: (typeof TV_SPEEDS)[number];
  readonly effect: (typeof TV_EFFECTS)[number];
  readonly showPrice: boolean;
  readonly showDesc: boolean;
  readonly showQr: boolean;
  readonly showOffer: boolean;
  readonly showClock: boolean;
  readonly showNext: boolean;
  readonly skipSoldOut: boolean;
  readonly skipNoPhoto: boolean;
  /** Null for all categories. */
  readonly categoryIds: readonly string[] | null;
  readonly message: string;
  /** Empty for English. */
  readonly lang: TvLanguage | '';
}

export const DEFAULT_TV: TvRecord = Object.freeze({
  design: 1,
  color: '',
  theme: 'dark',
  speed: 8,
  effect: 'fade',
  showPrice: true,
  showDesc: true,
  showQr: true,
  showOffer: true,
  showClock: true,
  showNext: true,
  skipSoldOut: true,
  skipNoPhoto: false,
  categoryIds: null,
  message: '',
  lang: '',
});

const LONGEST_MESSAGE = 200;

/** Null for a language that the television's page doesn't have. */
export function tvLanguageOf(code: unknown): TvLanguage | null {
  const named = typeof code === 'string' ? code.trim().toLowerCase() : '';
  return TV_MENU_LANGUAGES.find((known) => known === named) ?? null;
}

/** The fields always have the same order, so that equal records give equal JSON texts. */
export function normaliseTvRecord(value: unknown): TvRecord {
  const given = recordOf(value);
  const oneOf = <Name extends 'design' | 'theme' | 'speed' | 'effect'>(name: Name, known: readonly TvRecord[Name][]) =>
    known.find((one) => one === given[name]) ?? DEFAULT_TV[name];
  const flag = (name: { [Name in keyof TvRecord]: TvRecord[Name] extends boolean ? Name : never }[keyof TvRecord]) =>
    typeof given[name] === 'boolean' ? given[name] : DEFAULT_TV[name];
  return {
    design: oneOf('design', TV_DESIGNS),
    color: isHexColour(given.color) ? given.color : '',
    theme: oneOf('theme', TV_THEMES),
    speed: oneOf('speed', TV_SPEEDS),
    effect: oneOf('effect', TV_EFFECTS),
    showPrice: flag('showPrice'),
    showDesc: flag('showDesc'),
    showQr: flag('showQr'),
    showOffer: flag('showOffer'),
    showClock: flag('showClock'),
    showNext: flag('showNext'),
    skipSoldOut: flag('skipSoldOut'),
    skipNoPhoto: flag('skipNoPhoto'),
    categoryIds: Array.isArray(given.categoryIds) && given.categoryIds.length > 0 ? given.categoryIds.map(String) : null,
    message: typeof given.message === 'string' ? given.message.slice(0, LONGEST_MESSAGE) : '',
    lang: tvLanguageOf(given.lang) ?? '',
  };
}
