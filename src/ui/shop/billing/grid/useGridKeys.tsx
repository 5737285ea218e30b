import { type RefObject, useEffectEvent, useLayoutEffect, useState } from 'react';
import { flushSync } from 'react-dom';
import { useShop } from '../../../base/ShopProvider.tsx';
import { isTypingTarget } from '../../../base/typingTarget.ts';
import { writeInto } from '../../../kit/base/browser/writeInto.ts';
import { askAtOnce } from '../dialogs/askAtOnce.tsx';
import { createFirstLetter } from '../scan/firstLetter.ts';
import { type GridAction, gridActionOf, type KeyPlace } from './gridKeys.ts';

const CHOOSES = 'select, [role="combobox"], [role="listbox"], [role="menu"], [role="radiogroup"], [role="slider"]';

/** Which place the focus stands for when it is in a dialog, or on the screen. */
export type Places = Readonly<Record<'dialog' | 'screen', KeyPlace>>;

function placeOf(target: EventTarget | null, search: HTMLElement | null): KeyPlace {
  if (target === search) return 'search';
  if (!(target instanceof Element)) return 'screen';
  if (isTypingTarget(target) || target.closest(CHOOSES)) return 'field';
  return target.closest('[role="dialog"], [role="alertdialog"]') ? 'dialog' : 'screen';
}

/** Focuses the search field, so that the pressed key is written there after `begun`, the start of the same code. An old search is replaced. */
function writeOn(field: HTMLInputElement | null, begun: string): void {
  field?.focus();
  field?.select();
  if (field && begun !== '') writeInto(field, begun);
}

/** `actions` has none for a line while there is no line to act on. All keys are ignored while `screen` is inert, as when the till is locked. */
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
    const begun = first.next(isSign ? '' : key, timeStamp); // "++" means two pieces, and is no code
    // A scan, or a key for a part of the sale, closes the help or the menu first: what they cover can't get the focus.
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
  // Before the first paint: a scan may be under way already.
  useLayoutEffect(() => {
    const listener = (event: KeyboardEvent) => hear(event);
    window.addEventListener('keydown', listener);
    return () => {
      first.forget();
      window.removeEventListener('keydown', listener);
    };
  }, [first]);
}
