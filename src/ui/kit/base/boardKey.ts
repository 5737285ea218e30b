// Where a key lies on an English board, whatever language the computer types in. The keys of the till are meant so, and a scanner presses them so:
// "FV-07" arrives as "АМ-07" from a Russian board, and as "[{-07" from an Arabic one.

const SIGNS: Readonly<Record<string, string>> = { Minus: '-', Period: '.', Slash: '/', Equal: '=' };

export interface BoardKey {
  readonly key: string;
  readonly code: string;
  readonly shiftKey: boolean;
}

/** Some keys write two letters at once. What only has a name, such as "Enter", is of plain letters. */
export const isWritten = ({ key }: Pick<BoardKey, 'key'>): boolean => key.length === 1 || /[^\x20-\x7e]/.test(key);

/** The letter that is meant: the key's own when it is Latin, else the one of an English board. */
export function boardLetterOf(pressed: BoardKey): string {
  const { key, code, shiftKey } = pressed;
  const letter = /^Key([A-Z])$/.exec(code)?.[1];
  const isForeign = /[^\x20-\x7e]/.test(key) || (letter !== undefined && shiftKey && /^[^a-z]$/i.test(key)); // "@" comes with AltGr, not with Shift
  if (!isWritten(pressed) || !isForeign) return key;
  if (letter !== undefined) return shiftKey || key !== key.toLowerCase() ? letter : letter.toLowerCase();
  return /^(?:Digit|Numpad)(\d)$/.exec(code)?.[1] ?? SIGNS[code] ?? key;
}
