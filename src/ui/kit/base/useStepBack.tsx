import { type RefObject, useEffect, useEffectEvent } from 'react';

/** Escape leads one step back from a screen, wherever the focus is, unless it was pressed in a dialog over the screen. */
export function useStepBack(screen: RefObject<HTMLElement | null>, onStepBack: () => void): void {
  const hear = useEffectEvent(({ key, target, defaultPrevented, ctrlKey, altKey, metaKey }: KeyboardEvent) => {
    if (key !== 'Escape' || defaultPrevented || ctrlKey || altKey || metaKey) return;
    const isHere = target === document.body || (target instanceof Node && screen.current?.contains(target));
    if (isHere && !screen.current?.closest('[inert], [aria-hidden="true"]')) onStepBack();
  });
  useEffect(() => {
    const listener = (event: KeyboardEvent) => hear(event);
    window.addEventListener('keydown', listener);
    return () => window.removeEventListener('keydown', listener);
  }, []);
}
