// What a key does at the counter, wherever the focus is. Function keys and those with Ctrl act everywhere, shortcut letters only outside of fields.
// Any other letter goes to the search field, so that a scan is heard whatever was pressed before.

import { type BoardKey, boardLetterOf, isWritten } from '../../../kit/base/boardKey.ts';

export type CounterAction =
  | 'search'
  | 'discount'
  | 'charges'
  | 'customer'
  | 'saveAndPrint'
  | 'save'
  | 'newTab'
  | 'exit'
  | 'settings'
  | 'clear'
  | 'lineBelow'
  | 'lineAbove'
  | 'removeLine'
  | 'quantity'
  | 'price'
  | 'close'
  | 'type';

export interface PressedKey extends BoardKey {
  readonly repeat: boolean;
  readonly ctrlKey: boolean;
  readonly altKey: boolean;
  readonly metaKey: boolean;
}

/**
 * What has the focus. `field` and `dialogField` use keys themselves, to type or to choose; `closedList` is a closed list on the screen; `screen` and
 * `dialog` are anything else.
 */
export type KeyPlace = 'screen' | 'closedList' | 'field' | 'dialog' | 'dialogField';

export interface HeardKey {
  /** Null when the key belongs to the counter, but does nothing now. */
  readonly action: CounterAction | { readonly tab: number } | null;
  /** The browser must not act on this key as well. */
  readonly isTaken: boolean;
}

const FUNCTION_KEYS: Readonly<Record<string, CounterAction>> = {
  F1: 'search',
  F2: 'discount',
  F3: 'charges',
  F4: 'search',
  F5: 'customer',
  F6: 'saveAndPrint',
  F7: 'save',
  F11: 'newTab',
};

const WITH_CTRL: Readonly<Record<string, CounterAction>> = { i: 'search', escape: 'exit', s: 'settings', c: 'clear' };

const LINE_KEYS: Readonly<Record<string, CounterAction>> = {
  arrowdown: 'lineBelow',
  arrowup: 'lineAbove',
  delete: 'removeLine',
  q: 'quantity',
  p: 'price',
};

/** Actions that repeat while their key is held down. */
const GOES_ON: ReadonlySet<unknown> = new Set<CounterAction>(['lineBelow', 'lineAbove']);

function actionOf(pressed: PressedKey, place: KeyPlace): HeardKey['action'] {
  const { key, ctrlKey } = pressed;
  const name = boardLetterOf(pressed).toLowerCase(); // keyboards of other scripts have no P
  const isCopy = ctrlKey && name === 'c' && (place === 'dialog' || place === 'dialogField'); // in a dialog it copies text
  const withCtrl = ctrlKey && !isCopy ? WITH_CTRL[name] : undefined;
  if (ctrlKey && /^[1-9]$/.test(key)) return { tab: Number(key) };
  const anywhere = FUNCTION_KEYS[key] ?? withCtrl;
  const isLetter = isWritten(pressed) && key !== ' ';
  if (anywhere) return anywhere;
  if (place === 'closedList' && isLetter && !ctrlKey) return 'type';
  if (place !== 'screen') return null;
  const onLine = LINE_KEYS[name];
  if (onLine || ctrlKey) return onLine ?? null;
  if (key === 'Escape') return 'close';
  return isLetter ? 'type' : null;
}

/** Null when the key means nothing on this screen. */
export function heardKeyOf(pressed: PressedKey, place: KeyPlace): HeardKey | null {
  if (pressed.altKey || pressed.metaKey) return null; // AltGr counts as Ctrl with Alt
  const action = actionOf(pressed, place);
  if (action === null) return null;
  return { action: pressed.repeat && !GOES_ON.has(action) ? null : action, isTaken: action !== 'close' && action !== 'type' };
}
