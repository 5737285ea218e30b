import { type RefObject, useEffect, useEffectEvent } from 'react';
import { isTypingTarget } from '../../../base/typingTarget.ts';
import { type CounterAction, heardKeyOf, type KeyPlace } from './counterKeys.ts';

const CHOOSES = 'select, [role="combobox"], [role="listbox"], [role="menu"], [role="radiogroup"], [role="slider"]';

function placeOf(target: EventTarget | null): KeyPlace {
  if (!(target instanceof Element)) return 'screen';
  const isField = isTypingTarget(target) || target.closest(CHOOSES) !== null;
  const isInDialog = target.closest('[role="dialog"], [role="alertdialog"]') !== null;
  if (isInDialog) return isField ? 'dialogField' : 'dialog';
  if (target.matches('[role="combobox"][aria-expanded="false"]') && !isTypingTarget(target)) return 'closedList';
  return isField ? 'field' : 'screen';
}

export type CounterActions = Readonly<Record<CounterAction, () => unknown>> & { readonly tab: (position: number) => unknown };

/** While the till is locked, `screen` is dead and hears nothing. `isBusy`: a save runs, and no key may change what it saves. */
export function useCounterKeys(screen: RefObject<HTMLElement | null>, isBusy: () => boolean, actions: CounterActions): void {
  const hear = useEffectEvent((event: KeyboardEvent) => {
    if (!screen.current || screen.current.closest('[inert]')) return;
    const heard = heardKeyOf(event, placeOf(event.target));
    if (!heard) return;
    if (heard.isTaken) event.preventDefault(); // also now: the browser would load the page anew, or fill the screen with it
    const { action } = heard;
    if (action === null || (isBusy() && action !== 'type')) return;
    if (typeof action === 'object') actions.tab(action.tab);
    else actions[action]();
  });
  useEffect(() => {
    const listener = (event: KeyboardEvent) => hear(event);
    window.addEventListener('keydown', listener);
    return () => window.removeEventListener('keydown', listener);
  }, []);
}
