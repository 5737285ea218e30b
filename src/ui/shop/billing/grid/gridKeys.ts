// What a key does on the billing screen, wherever the focus is. Letters and digits belong to the search field, so that a scanner is heard
// after a tap on anything.

export type GridAction =
  | 'search'
  | 'menu'
  | 'customer'
  | 'pay'
  | 'hold'
  | 'openHeld'
  | 'clear'
  | 'lineAbove'
  | 'lineBelow'
  | 'removeLine'
  | 'more'
  | 'less'
  | 'close'
  | 'type'
  /** Nothing, not even what the browser would do. */
  | 'rest';

export interface PressedKey {
  readonly key: string;
  readonly repeat: boolean;
  readonly ctrlKey: boolean;
  readonly altKey: boolean;
  readonly metaKey: boolean;
}

/**
 * What has the focus: the product search, anything else that hears keys itself, a button of this screen or nothing, a part of the dialog in which the
 * selected line is changed, of another one over the bill, of the one that explains these keys, or the side menu.
 */
export type KeyPlace = 'search' | 'field' | 'screen' | 'dialog' | 'question' | 'help' | 'menu';

const FUNCTION_KEYS: Readonly<Record<string, GridAction>> = {
  F2: 'search',
  F3: 'menu',
  F4: 'customer',
  F7: 'pay',
  F8: 'hold',
  F9: 'openHeld',
  F10: 'clear',
};

const LINE_KEYS: Readonly<Record<string, GridAction>> = {
  ArrowUp: 'lineAbove',
  ArrowDown: 'lineBelow',
  Delete: 'removeLine',
  '+': 'more',
  '-': 'less',
  Escape: 'close',
};

/** A key that is held down goes on with these. */
const GOES_ON: ReadonlySet<GridAction> = new Set(['lineAbove', 'lineBelow', 'more', 'less']);

/** Null: the key is none of this screen's. */
export function gridActionOf({ key, repeat, ctrlKey, altKey, metaKey }: PressedKey, place: KeyPlace): GridAction | null {
  if (ctrlKey || altKey || metaKey || place === 'field') return null;
  const isOver = place === 'dialog' || place === 'question';
  if (isOver && key === 'Escape') return null; // it closes what lies on top, and that alone
  if (place === 'help' && FUNCTION_KEYS[key]) return 'rest'; // who tries out what he reads doesn't see the bill
  if (place === 'help' && LINE_KEYS[key]) return null;
  if (isOver && FUNCTION_KEYS[key] === 'clear') return 'rest';
  if ((place === 'menu' || place === 'question') && LINE_KEYS[key] && key !== 'Escape') return null; // nobody looks at the line that it would be
  const action = FUNCTION_KEYS[key] ?? (place === 'search' ? undefined : LINE_KEYS[key]);
  if (action) return !repeat || GOES_ON.has(action) ? action : null;
  const isFree = place === 'screen' || place === 'help' || place === 'menu';
  return isFree && key.length === 1 && key !== ' ' ? 'type' : null;
}
