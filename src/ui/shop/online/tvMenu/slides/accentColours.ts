// All colours of the television are mixed from a single one.

import { isHexColour, mixHex } from '../../../../../rules/shop/online/store/colours.ts';
import type { TvRecord } from '../../../../../rules/shop/online/store/tvRecord.ts';

export type AccentColours = Readonly<Record<'--accent' | '--acc-t' | '--acc-l' | '--acc-d', string>>;

export const USUAL_ACCENT = '#1F7A4D';
const NEARLY_BLACK = ['#1d2321', '#111827']; // on a dark screen, these need more white to be readable

export function tvAccentColours({ color, theme }: Pick<TvRecord, 'color' | 'theme'>, themeColor: string): AccentColours {
  const accent = [color, themeColor].find(isHexColour) ?? USUAL_ACCENT;
  const towardsWhite = NEARLY_BLACK.includes(accent.toLowerCase()) ? 0.75 : 0.45;
  return {
    '--accent': accent,
    '--acc-t': theme === 'dark' ? mixHex(accent, '#ffffff', towardsWhite) : accent,
    '--acc-l': mixHex(accent, '#ffffff', 0.25),
    '--acc-d': mixHex(accent, '#000000', 0.55),
  };
}
