// Where a key lies on an English board, whatever language the computer types in. The keys of the till are meant so, and a scanner presses them so:
// "FV-07" arrives as "АМ-07" from a Russian board.

const SIGNS: Readonly<Record<string, string>> = { Minus: '-', Period: '.', Slash: '/', Equal: '=' };

interface PressedKey {
  readonly key: string;
  readonly code: string;
}

/** The letter that is meant: the key's own when it is Latin, else the one of an English board. */
export function boardLetterOf({ key, code }: PressedKey): string {
  if (key.length !== 1 || /[\x20-\x7e]/.test(key)) return key;
  const onBoard = /^(?:Key|Digit|Numpad)([A-Z0-9])$/.exec(code)?.[1] ?? SIGNS[code] ?? key;
  return key === key.toUpperCase() ? onBoard : onBoard.toLowerCase();
}
