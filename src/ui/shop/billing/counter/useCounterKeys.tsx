import { type RefObject, useEffectEvent, useLayoutEffect, useState } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import { isTypingTarget } from '../../../base/typingTarget.ts';
import { askAtOnce } from '../dialogs/askAtOnce.tsx';
import { createFirstLetter } from '../scan/firstLetter.ts';
import { type CounterAction, type HeardKey, heardKeyOf, type KeyPlace } from './counterKeys.ts';

const CHOOSES = 'select, [role="combobox"], [role="listbox"], [role="menu"], [role="radiogroup"], [role="slider"]';

function placeOf(target: EventTarget | null): KeyPlace {
  if (!(target instanceof Element)) return 'screen';
  const isField = isTypingTarget(target) || target.closest(CHOOSES) !== null;
  const isInDialog = target.closest('[role="dialog"], [role="alertdialog"]') !== null;
  if (isInDialog) return isField ? 'dialogField' : 'dialog';
  if (target.matches('[role="combobox"][aria-expanded="false"]') && !isTypingTarget(target)) return 'closedList';
  return isField ? 'field' : 'screen';
}

export interface CounterActions extends Readonly<Record<Exclude<CounterAction, 'type'>, () => unknown>> {
  /** "Bill 2" by Ctrl+2, also when Bill 1 is paid. */
  readonly tab: (num: number) => unknown;
  /** Focuses the search field, so that the pressed letter lands there. `begun`: the start of the code, which was taken for a shortcut. */
  readonly type: (begun: string) => unknown;
}

type Action = NonNullable<HeardKey['action']>;

/** Ignores all keys while `screen` is inert, as when the till is locked. `mayAct`: whether the action is allowed now. */
export function useCounterKeys(
  screen: RefObject<HTMLElement | null>,
  mayAct: (action: Action) => boolean,
  actions: CounterActions,
): void {
  const { timers } = useShop();
  const [first] = useState(() => createFirstLetter(timers));
  const isDead = () => !screen.current || screen.current.closest('[inert]') !== null;
  const act = useEffectEvent((action: Action) => {
    if (isDead() || !mayAct(action)) return;
    if (typeof action === 'object') actions.tab(action.tab);
    else if (action === 'type') actions.type('');
    else actions[action]();
  });
  const handleCounterKey = useEffectEvent((event: KeyboardEvent) => {
    if (isDead()) return;
    const { key, ctrlKey, timeStamp } = event;
    const { activeElement: focused } = document;
    const begun = first.next(key, timeStamp);
    if (begun !== '') {
      actions.type(begun);
      return;
    }
    const hasAsked = document.activeElement !== focused; // the letter before has opened a dialog, which gets this key
    const heard = heardKeyOf(event, placeOf(hasAsked ? document.activeElement : event.target));
    if (!heard) return;
    if (heard.isTaken) event.preventDefault(); // also without an action: the browser would reload the page, or show it in full screen
    const { action } = heard;
    if (action === null) return;
    if (key.length === 1 && !ctrlKey && action !== 'type') first.hold(key, timeStamp, () => askAtOnce(() => act(action)));
    else act(action);
  });
  // Before the first paint: a scan may be under way already.
  useLayoutEffect(() => {
    const listener = (event: KeyboardEvent) => handleCounterKey(event);
    window.addEventListener('keydown', listener);
    return () => {
      first.forget();
      window.removeEventListener('keydown', listener);
    };
  }, [first]);
}
