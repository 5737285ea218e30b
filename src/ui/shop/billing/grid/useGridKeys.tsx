import { type RefObject, useEffectEvent, useLayoutEffect, useState } from 'react';
import { flushSync } from 'react-dom';
import { useShop } from '../../../base/ShopProvider.tsx';
import { isTypingTarget } from '../../../base/typingTarget.ts';
import { writeInto } from '../../../kit/base/browser/writeInto.ts';
import { askAtOnce } from '../dialogs/askAtOnce.tsx';
import { createFirstLetter } from '../scan/firstLetter.ts';
import { type GridAction, gridActionOf, type KeyPlace } from './gridKeys.ts';

const CHOOSES = 'select, [role="combobox"], [role="listbox"], [role="menu"], [role="radiogroup"], [role="slider"]';

/** What a part of a dialog, or of the screen, belongs to now. */
export type Places = Readonly<Record<'dialog' | 'screen', KeyPlace>>;

function placeOf(target: EventTarget | null, search: HTMLElement | null): KeyPlace {
  if (target === search) return 'search';
  if (!(target instanceof Element)) return 'screen';
  if (isTypingTarget(target) || target.closest(CHOOSES)) return 'field';
  return target.closest('[role="dialog"], [role="alertdialog"]') ? 'dialog' : 'screen';
}

/** The key that is being pressed writes there, behind what has `begun` the code, in the place of an old search. */
function writeOn(field: HTMLInputElement | null, begun: string): void {
  field?.focus();
  field?.select();
  if (field && begun !== '') writeInto(field, begun);
}

/** A line has no action while there is none to act on. While the till is locked, `screen` is dead and hears nothing. */
export function useGridKeys(
  screen: RefObject<HTMLElement | null>,
  search: RefObject<HTMLInputElement | null>,
  places: Places,
  actions: Readonly<Partial<Record<GridAction, () => unknown>>>,
): void {
  const { timers } = useShop();
  const [first] = useState(() => createFirstLetter(timers));
  const isDead = () => !screen.current || screen.current.closest('[inert]') !== null;
  const act = useEffectEvent((action: GridAction) => {
    if (isDead()) return;
    const start = () => void actions[action]?.();
    if (action === 'hold' || action === 'customer') askAtOnce(start);
    else start();
  });
  const hear = useEffectEvent((event: KeyboardEvent) => {
    if (isDead()) return;
    const { key, repeat, timeStamp } = event;
    const focused = placeOf(event.target, search.current);
    const place = focused === 'dialog' || focused === 'screen' ? places[focused] : focused;
    const action = gridActionOf(event, place);
    const isSign = action === 'more' || action === 'less';
    const begun = first.next(isSign ? '' : key, timeStamp); // two signs are two pieces, and no code
    // A scan goes on with the sale, and so does whoever calls for a part of it: until nothing lies over it, it takes no focus.
    const isOver = place === 'help' || place === 'menu';
    if (isOver && action && action !== 'menu' && action !== 'rest') flushSync(() => actions.close?.());
    if (action === 'type') {
      writeOn(search.current, begun);
    } else if (action === 'rest') {
      event.preventDefault();
    } else if (action && actions[action]) {
      if (action !== 'close') event.preventDefault();
      if (isSign && !repeat) first.hold(key, timeStamp, () => act(action));
      else act(action);
    }
  });
  // With the first picture: a scan may be on its way already.
  useLayoutEffect(() => {
    const listener = (event: KeyboardEvent) => hear(event);
    window.addEventListener('keydown', listener);
    return () => {
      first.forget();
      window.removeEventListener('keydown', listener);
    };
  }, [first]);
}
