// What a key does on the billing screen, wherever the focus is. Letters and digits go to the search field, so that a scan is heard whatever was
// tapped before.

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
 * What has the focus: the product search; another `field` that uses keys itself; anything else on the `screen`; the `dialog` in which the selected
 * line is edited; a `question`, which is any other dialog about the bill; the `help` that lists these keys; or the side `menu`.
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

/** Actions that repeat while their key is held down. */
const GOES_ON: ReadonlySet<GridAction> = new Set(['lineAbove', 'lineBelow', 'more', 'less']);

/** Null when the key means nothing on this screen. */
export function gridActionOf({ key, repeat, ctrlKey, altKey, metaKey }: PressedKey, place: KeyPlace): GridAction | null {
  if (ctrlKey || altKey || metaKey || place === 'field') return null;
  const isOver = place === 'dialog' || place === 'question';
  if (isOver && key === 'Escape') return null; // the dialog closes itself
  if (place === 'help' && FUNCTION_KEYS[key]) return 'rest'; // trying out a listed key must not change the hidden bill
  if (place === 'help' && LINE_KEYS[key]) return null;
  if (isOver && FUNCTION_KEYS[key] === 'clear') return 'rest';
  if ((place === 'menu' || place === 'question') && LINE_KEYS[key] && key !== 'Escape') return null; // the selected line is covered
  const action = FUNCTION_KEYS[key] ?? (place === 'search' ? undefined : LINE_KEYS[key]);
  if (action) return !repeat || GOES_ON.has(action) ? action : null;
  const isFree = place === 'screen' || place === 'help' || place === 'menu';
  return isFree && key.length === 1 && key !== ' ' ? 'type' : null;
}
