// The keyboard of the payment screen, wherever the focus is: F1 to F8 choose a payment type, digits go to the amount, and Enter presses the focused
// button. A scanned code is undone, or its digits would be an amount that the Enter after them books.

import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import { isTypingTarget } from '../../../base/typingTarget.ts';
import { useAmountStyle } from '../../../kit/base/amountStyleContext.tsx';
import { burstOf } from '../../../kit/base/burst.ts';
import { type AmountKey, amountKeyOf } from '../../../kit/fields/typing/keypadText.ts';
import type { PaymentMethodOption } from './paymentMethods.ts';
import type { Tender } from './tenderPad.ts';

export interface PaymentKeys {
  readonly methods: readonly PaymentMethodOption[];
  readonly tender: Tender;
  readonly onMethod: (id: number, isWriting: boolean) => void;
  readonly onKey: (key: AmountKey) => void;
  /** Called when a code was scanned; `before` is the state before its first digit. */
  readonly onScan: (before: Tender) => void;
}

const CLEARS: ReadonlySet<string> = new Set(['Delete', 'Clear']);
const CHOOSES = '[role="menu"], [role="listbox"], [role="combobox"]';

export function usePaymentKeys(screen: RefObject<HTMLElement | null>, keys: PaymentKeys): void {
  const style = useAmountStyle();
  const before = useRef(keys.tender);

  const hear = useEffectEvent((event: KeyboardEvent) => {
    const { key, ctrlKey, altKey, metaKey, repeat, target } = event;
    if (ctrlKey || altKey || metaKey || !screen.current || screen.current.closest('[inert]')) return; // below the lock
    const isInDialog = target instanceof Element && target !== document.body && !screen.current.contains(target);
    const { typed, isFirst, isFast } = burstOf(event);
    const method = keys.methods.find(({ shortcut }) => shortcut !== '' && shortcut === key);
    if (method) {
      event.preventDefault(); // also in a dialog, or the browser would open its search
      if (!repeat && !isInDialog) keys.onMethod(method.id, isTypingTarget(target));
    }
    if (method || isInDialog || isTypingTarget(target) || (target instanceof Element && target.closest(CHOOSES))) return;
    if (isFirst) before.current = keys.tender;
    if (key === 'Enter') {
      if (isFast || repeat) event.preventDefault(); // a fast Enter is a scanner's; a repeated one may be held since the last screen
      if (isFast && typed.length > 1) keys.onScan(before.current);
    } else {
      const onPad = CLEARS.has(key) ? 'clear' : amountKeyOf(key, style);
      if (onPad) keys.onKey(onPad);
    }
  });
  useEffect(() => {
    const listener = (event: KeyboardEvent) => hear(event);
    window.addEventListener('keydown', listener);
    return () => window.removeEventListener('keydown', listener);
  }, []);
}
