// Sends digits from the keyboard to the open pad, wherever the focus is. The screen below listens for keys on the window too, so this listener runs
// first and stops the keys that it uses.

import { type RefObject, useEffect, useEffectEvent } from 'react';
import { burstOf, isCode } from '../../../kit/base/burst.ts';
import { type KeypadKey, keypadKeyOf } from '../../../kit/fields/typing/keypadText.ts';

export interface PadKeys {
  readonly onKey: (key: KeypadKey) => void;
  readonly onConfirm: () => void;
  /** Called when the keys came as fast as from a device: the code of a product that was scanned too early, or the grams of a scale. */
  readonly onScan: (typed: string) => void;
  readonly onClose: () => void;
}

/** Whether fast keys may be the code of a product. A scale types as fast as a scanner, but sends kilograms with a decimal point. */
const isArticle = (burst: string) => /^\d+$/.test(burst) || (isCode(burst) && !/^\d*\.\d+$/.test(burst));

const DEAD = '[inert], [aria-hidden="true"]'; // below the lock, or below another dialog

/** `pad` is an element of the dialog. While the PIN lock or another dialog covers it, keys are ignored: a PIN is no weight. */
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
