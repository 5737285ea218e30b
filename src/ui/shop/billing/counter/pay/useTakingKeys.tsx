// The keyboard while money is taken. Digits go to the amount wherever the focus is, and Enter leads on; the bill below hears none of them, or
// the Delete that empties the amount would take a line off it.

import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import { type KeypadKey, keypadKeyOf } from '../../../../kit/fields/typing/keypadText.ts';
import type { Taking } from './takeMoney.ts';

export interface TakingKeys {
  readonly takesAmount: boolean;
  readonly taking: Taking;
  readonly onKey: (key: KeypadKey) => void;
  /** A code was scanned over it: gives what lay there before its first digit. */
  readonly onScan: (before: Taking) => void;
  readonly onEnter: () => void;
  /** The bill is to be saved right away. False when it can't be paid so yet. */
  readonly onSave: () => boolean;
  readonly onClose: () => void;
}

const DEAD = '[inert], [aria-hidden="true"]'; // below the lock, or below another dialog
const SCAN_GAP_MS = 100; // nobody types eight digits that fast
const SHORTEST_CODE = 8; // a shorter one could be an amount
const SAVES: ReadonlySet<string> = new Set(['F6', 'F7']);
const OF_THE_BILL: ReadonlySet<string> = new Set(['Delete', 'Backspace', 'ArrowUp', 'ArrowDown']);

export function useTakingKeys(
  inside: RefObject<HTMLElement | null>,
  next: RefObject<HTMLElement | null>,
  keys: TakingKeys,
): void {
  const burst = useRef({ text: '', at: 0, before: keys.taking });

  const isScan = (at: number) =>
    at - burst.current.at <= SCAN_GAP_MS && burst.current.text.length >= SHORTEST_CODE && !burst.current.text.includes('.');
  const noteLetter = ({ key, timeStamp: at }: KeyboardEvent) => {
    if (key.length !== 1) return;
    const isNew = at - burst.current.at > SCAN_GAP_MS;
    burst.current = isNew ? { text: key, at, before: keys.taking } : { ...burst.current, text: burst.current.text + key, at };
  };

  const hear = useEffectEvent((event: KeyboardEvent) => {
    const { key, ctrlKey, altKey, metaKey, repeat, target, timeStamp } = event;
    if (ctrlKey || altKey || metaKey || !inside.current || inside.current.closest(DEAD)) return;
    if (SAVES.has(key)) {
      if (!repeat && keys.onSave()) return; // the screen saves it
    } else if (key === 'Enter') {
      const isOnOtherKey = target instanceof HTMLButtonElement && target !== next.current; // only Tab leads there
      if (isScan(timeStamp)) keys.onScan(burst.current.before);
      else if (isOnOtherKey) return;
      else if (!repeat) keys.onEnter();
    } else if (key === 'Escape') {
      if (!repeat) keys.onClose();
    } else {
      noteLetter(event);
      const onPad = key === 'Delete' ? 'clear' : keypadKeyOf(key);
      if (onPad && keys.takesAmount) keys.onKey(onPad);
      else if (!OF_THE_BILL.has(key)) return;
    }
    event.preventDefault();
    event.stopImmediatePropagation();
  });
  useEffect(() => {
    const listener = (event: KeyboardEvent) => hear(event);
    window.addEventListener('keydown', listener, { capture: true });
    return () => window.removeEventListener('keydown', listener, { capture: true });
  }, []);
}
