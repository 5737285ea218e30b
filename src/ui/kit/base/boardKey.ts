// Finds the key's letter on an English keyboard, whatever layout the computer uses. The till's shortcuts mean these letters, and scanners
// press these keys: with a Russian layout "FV-07" arrives as "АМ-07", with an Arabic one as "[{-07".

const SIGNS: Readonly<Record<string, string>> = { Minus: '-', Period: '.', Slash: '/', Equal: '=' };

export interface BoardKey {
  readonly key: string;
  readonly code: string;
  readonly shiftKey: boolean;
}

/** True when the key writes text; some keys write two letters at once. Other keys, such as "Enter", have longer names in plain ASCII. */
export const isWritten = ({ key }: Pick<BoardKey, 'key'>): boolean => key.length === 1 || /[^\x20-\x7e]/.test(key);

/** The key's own letter when it is Latin, else the letter of that key on an English keyboard. */
export function boardLetterOf(pressed: BoardKey): string {
  const { key, code, shiftKey } = pressed;
  const letter = /^Key([A-Z])$/.exec(code)?.[1];
  const isForeign = /[^\x20-\x7e]/.test(key) || (letter !== undefined && shiftKey && /^[^a-z]$/i.test(key)); // "@" comes with AltGr, not with Shift
  if (!isWritten(pressed) || !isForeign) return key;
  if (letter !== undefined) return shiftKey || key !== key.toLowerCase() ? letter : letter.toLowerCase();
  return /^(?:Digit|Numpad)(\d)$/.exec(code)?.[1] ?? SIGNS[code] ?? key;
}
