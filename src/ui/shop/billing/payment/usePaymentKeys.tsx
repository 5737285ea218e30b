import { type RefObject, useEffect, useEffectEvent } from 'react';
import { isTypingTarget } from '../../../base/typingTarget.ts';
import type { PaymentMethod } from './paymentMethods.ts';

const SCAN_MS = 100; // between a scanner's last letter and its Enter; no finger is that fast

/**
 * F1 to F8 choose a way to pay, wherever the focus is. Nothing else is heard: a scanner types too, and the Enter at the end of its code would
 * press whatever key has the focus. So would one that is held since the screen before.
 */
export function usePaymentKeys(
  screen: RefObject<HTMLElement | null>,
  methods: readonly PaymentMethod[],
  onMethod: (id: number, isWriting: boolean) => void,
): void {
  const choose = useEffectEvent((event: KeyboardEvent) => {
    const method = methods.find(({ shortcut }) => shortcut !== '' && shortcut === event.key);
    if (!method) return;
    event.preventDefault();
    if (!event.repeat) onMethod(method.id, isTypingTarget(event.target));
  });

  useEffect(() => {
    let letterAt = Number.NEGATIVE_INFINITY;
    const hear = (event: KeyboardEvent) => {
      const isDead = screen.current?.closest('[inert], [aria-hidden="true"]');
      if (isDead || event.ctrlKey || event.altKey || event.metaKey) return;
      const isWriting = isTypingTarget(event.target);
      if (event.key.length === 1 && !isWriting) letterAt = event.timeStamp;
      else if (event.key === 'Enter' && !isWriting && (event.repeat || event.timeStamp - letterAt < SCAN_MS))
        event.preventDefault();
      else choose(event);
    };
    window.addEventListener('keydown', hear);
    return () => window.removeEventListener('keydown', hear);
  }, [screen]);
}
