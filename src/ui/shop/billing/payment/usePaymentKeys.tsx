import { type RefObject, useEffect, useEffectEvent } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import { isTypingTarget } from '../../../base/typingTarget.ts';
import { useAmountStyle } from '../../../kit/base/amountStyleContext.tsx';
import { burstOf, SCANNED_GAP_MS } from '../../../kit/base/burst.ts';
import { type AmountKey, amountKeyOf } from '../../../kit/fields/typing/keypadText.ts';
import type { PaymentMethod } from './paymentMethods.ts';

const AMOUNT = /^[\d.,]{1,3}$/; // as much as slips at once; a code is longer

/**
 * F1 to F8 choose a way to pay and digits are the amount, wherever the focus is. A scanner types too: a digit counts once it is known to come from
 * a hand, and the Enter behind a code presses nothing. Nor does one that is held since the screen before.
 */
export function usePaymentKeys(
  screen: RefObject<HTMLElement | null>,
  methods: readonly PaymentMethod[],
  onMethod: (id: number, isWriting: boolean) => void,
  onKey: (key: AmountKey) => void,
): void {
  const { timers } = useShop();
  const style = useAmountStyle();
  const choose = useEffectEvent((event: KeyboardEvent) => {
    const method = methods.find(({ shortcut }) => shortcut !== '' && shortcut === event.key);
    if (!method) return;
    event.preventDefault();
    if (!event.repeat) onMethod(method.id, isTypingTarget(event.target));
  });
  const press = useEffectEvent((key: string) => {
    const onPad = amountKeyOf(key, style);
    if (onPad) onKey(onPad);
  });

  useEffect(() => {
    let waiting: unknown;
    const hear = (event: KeyboardEvent) => {
      const isDead = screen.current?.closest('[inert], [aria-hidden="true"]');
      if (isDead || event.ctrlKey || event.altKey || event.metaKey) return;
      const { key, repeat } = event;
      const { typed, isFast } = burstOf(event);
      if (isTypingTarget(event.target)) choose(event);
      else if (key.length === 1) {
        timers.clearTimeout(waiting);
        waiting = timers.setTimeout(() => AMOUNT.test(typed) && [...typed].forEach(press), SCANNED_GAP_MS);
      } else if (key === 'Enter' && (repeat || isFast)) {
        timers.clearTimeout(waiting);
        event.preventDefault();
      } else if (key === 'Backspace') press(key);
      else choose(event);
    };
    window.addEventListener('keydown', hear);
    return () => {
      window.removeEventListener('keydown', hear);
      timers.clearTimeout(waiting);
    };
  }, [screen, timers]);
}
