// Digits typed at a keyboard go to the pad that is open, wherever the focus is. The screen below has keys of its own on the window, so this
// hears them first and ends the way of those that it uses.

import { type RefObject, useEffect, useEffectEvent } from 'react';
import { burstOf, isCode } from '../../../kit/base/burst.ts';
import { type KeypadKey, keypadKeyOf } from '../../../kit/fields/typing/keypadText.ts';

export interface PadKeys {
  readonly onKey: (key: KeypadKey) => void;
  readonly onConfirm: () => void;
  /** What was typed is the code of the next thing, scanned too early; or the grams that scales have sent. */
  readonly onScan: (typed: string) => void;
  readonly onClose: () => void;
}

/** Scales are as fast as a scanner, and send their kilograms with a point. */
const isArticle = (burst: string) => /^\d+$/.test(burst) || (isCode(burst) && !/^\d*\.\d+$/.test(burst));

const DEAD = '[inert], [aria-hidden="true"]'; // below the lock, or below another dialog

/** `pad` lies in the dialog. A PIN that is typed over it is no weight. */
export function usePadKeys(
  open: boolean,
  pad: RefObject<HTMLElement | null>,
  { onKey, onConfirm, onScan, onClose }: PadKeys,
): void {
  const hear = useEffectEvent((event: KeyboardEvent) => {
    const { key, ctrlKey, altKey, metaKey, repeat } = event;
    if (ctrlKey || altKey || metaKey || !pad.current || pad.current.closest(DEAD)) return;
    const { typed, isScan } = burstOf(event);
    const onPad = keypadKeyOf(key);
    if (onPad) onKey(onPad);
    else if (key === 'Enter') repeat || (isScan && isArticle(typed) ? onScan(typed) : onConfirm());
    else if (key === 'Escape') repeat || onClose();
    else return;
    event.preventDefault();
    event.stopImmediatePropagation();
  });
  useEffect(() => {
    if (!open) return;
    const listener = (event: KeyboardEvent) => hear(event);
    window.addEventListener('keydown', listener, { capture: true });
    return () => window.removeEventListener('keydown', listener, { capture: true });
  }, [open]);
}
