// The keyboard while money is taken. Digits go to the amount wherever the focus is, and Enter presses the main button. The screen below gets none of
// these keys, or the Delete that clears the amount would also remove a line of the bill.

import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import { useAmountStyle } from '../../../../kit/base/amountStyleContext.tsx';
import { burstOf, isCode } from '../../../../kit/base/burst.ts';
import { type AmountKey, amountKeyOf } from '../../../../kit/fields/typing/keypadText.ts';
import type { Taking } from './takeMoney.ts';

export interface TakingKeys {
  readonly takesAmount: boolean;
  readonly taking: Taking;
  readonly onKey: (key: AmountKey) => void;
  /** Called when a code was scanned over the dialog; `before` is the state before its first digit. */
  readonly onScan: (before: Taking, code: string) => void;
  readonly onEnter: () => void;
  /** The bill is to be saved right away. False when it can't be paid so yet. */
  readonly onSave: () => boolean;
  readonly onClose: () => void;
}

const DEAD = '[inert], [aria-hidden="true"]'; // below the lock, or below another dialog
const SAVES: ReadonlySet<string> = new Set(['F6', 'F7']);
const OF_THE_BILL: ReadonlySet<string> = new Set(['Delete', 'Backspace', 'ArrowUp', 'ArrowDown']);

export function useTakingKeys(
  inside: RefObject<HTMLElement | null>,
  next: RefObject<HTMLElement | null>,
  keys: TakingKeys,
): void {
  const before = useRef(keys.taking);
  const style = useAmountStyle();

  const hear = useEffectEvent((event: KeyboardEvent) => {
    const { key, ctrlKey, altKey, metaKey, repeat, target } = event;
    if (ctrlKey || altKey || metaKey || !inside.current || inside.current.closest(DEAD)) return;
    const { typed, isFirst, isScan } = burstOf(event);
    if (SAVES.has(key)) {
      if (!repeat && keys.onSave()) return; // the key goes on to the screen, which saves the bill
    } else if (key === 'Enter') {
      const isOnOtherButton = target instanceof HTMLButtonElement && target !== next.current; // only Tab leads there
      const isNextThing = isScan && isCode(typed) && !typed.includes('.'); // "1250.50" is an amount
      if (isNextThing) keys.onScan(before.current, typed);
      else if (isOnOtherButton) return;
      else if (!repeat) keys.onEnter();
    } else if (key === 'Escape') {
      if (!repeat) keys.onClose();
    } else {
      if (isFirst) before.current = keys.taking;
      const onPad = key === 'Delete' ? 'clear' : amountKeyOf(key, style);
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
