// The small catalogs (desktop messages, Sync problems) hold their few languages whole, so they need no
// loading, and a page of its own can read one without the large dictionary.

import { fillPlaceholders, type TextValues } from './fillText.ts';

/** Language code to texts by key; 'en' is always there. */
export type TextCatalogs = Readonly<Record<string, Readonly<Record<string, string>>>>;

/** 'hi' for 'hi-IN'; English where no language is chosen. */
export const baseLanguage = (code: string | null | undefined): string => code?.split(/[-_]/, 1)[0]?.toLowerCase() || 'en';

export function catalogText(
  catalogs: TextCatalogs,
  code: string | null | undefined,
  key: string,
  values: TextValues = {},
): string {
  const text = catalogs[baseLanguage(code)]?.[key] ?? catalogs.en?.[key] ?? key;
  return fillPlaceholders(text, values);
}
