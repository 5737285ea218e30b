import { type RefObject, useEffect, useEffectEvent } from 'react';
import { boardLetterOf } from '../../../kit/base/boardKey.ts';

/** Saves on Ctrl+S, wherever the focus is on the page, but not while a dialog or the PIN lock covers it. */
export function useSaveKey(page: RefObject<HTMLElement | null>, save: () => void) {
  const hear = useEffectEvent((event: KeyboardEvent) => {
    const { ctrlKey, metaKey, altKey, shiftKey, repeat } = event;
    if (boardLetterOf(event).toLowerCase() !== 's' || !(ctrlKey || metaKey) || altKey || shiftKey) return;
    event.preventDefault();
    if (!repeat && !page.current?.closest('[inert], [aria-hidden="true"]')) save();
  });
  useEffect(() => {
    window.addEventListener('keydown', hear);
    return () => window.removeEventListener('keydown', hear);
  }, []);
}
