import { type RefObject, useEffectEvent, useLayoutEffect } from 'react';
import { isTypingTarget } from '../../../base/typingTarget.ts';
import { type GridAction, gridActionOf, type KeyPlace } from './gridKeys.ts';

const CHOOSES = 'select, [role="combobox"], [role="listbox"], [role="menu"], [role="radiogroup"], [role="slider"]';

function placeOf(target: EventTarget | null, search: HTMLElement | null): KeyPlace {
  if (target === search) return 'search';
  if (!(target instanceof Element)) return 'screen';
  if (isTypingTarget(target) || target.closest(CHOOSES)) return 'field';
  return target.closest('[role="dialog"], [role="alertdialog"]') ? 'dialog' : 'screen';
}

/** A line has no action while there is none to act on. While the till is locked, `screen` is dead and hears nothing. */
export function useGridKeys(
  screen: RefObject<HTMLElement | null>,
  search: RefObject<HTMLInputElement | null>,
  /** The list of the keys. */
  isHelpOpen: boolean,
  actions: Readonly<Partial<Record<GridAction, () => unknown>>>,
): void {
  const hear = useEffectEvent((event: KeyboardEvent) => {
    if (!screen.current || screen.current.closest('[inert]')) return;
    const place = placeOf(event.target, search.current);
    const action = gridActionOf(event, isHelpOpen && place === 'dialog' ? 'help' : place);
    if (action === 'type') {
      if (isHelpOpen) actions.close?.(); // a scan goes on with the sale
      search.current?.focus(); // before the letter is written, so it lands there
      search.current?.select(); // in the place of an old search
    } else if (action === 'rest') {
      event.preventDefault();
    } else if (action && actions[action]) {
      if (action !== 'close') event.preventDefault();
      actions[action]();
    }
  });
  // With the first picture: a scan may be on its way already.
  useLayoutEffect(() => {
    const listener = (event: KeyboardEvent) => hear(event);
    window.addEventListener('keydown', listener);
    return () => window.removeEventListener('keydown', listener);
  }, []);
}
