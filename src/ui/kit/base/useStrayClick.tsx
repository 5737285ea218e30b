import { useEffect } from 'react';

const DIALOG = '[role="dialog"], [data-passing]'; // `data-passing`: a form that comes and goes within a page, or the bill of one customer
const TWICE_MS = 300; // the time between two clicks of a double click; somebody who reads what the first click has opened takes longer

const openDialogs = (): readonly Element[] => [...document.querySelectorAll(DIALOG)];
const dialogOf = ({ target }: Event) => (target instanceof Element ? target.closest(DIALOG) : null);
/**
 * The screen, dialog or button that was clicked. A row may disappear and the next one move up, so a second click counts as meant as long as
 * it hits the same screen or dialog.
 */
const placeOf = ({ target }: Event) =>
  target instanceof Element ? (target.closest(`${DIALOG}, main`) ?? target.closest('button, a') ?? target) : null;

/**
 * Some people double-click every button. When the first click closes a dialog or leaves a screen, the second one would press whatever is
 * there now, or the focused button that opens the same dialog again; and a dialog opened by the first click would be closed by the second
 * one beside it. This hook ignores such second clicks.
 */
export function useStrayClick(): void {
  useEffect(() => {
    let place: Element | null = null; // the place where the current series of clicks began
    let beneath: readonly Element[] = []; // the dialogs that were open then
    let pressedAt = Number.NEGATIVE_INFINITY;

    const hasGone = () => place !== null && !place.isConnected;
    const hasClosed = () => hasGone() && place?.matches(DIALOG) === true;

    function begin(event: Event): void {
      place = placeOf(event);
      beneath = openDialogs();
    }
    function isStray(event: MouseEvent): boolean {
      if (event.detail > 0) return event.detail > 1 && (hasGone() || openDialogs().some((open) => !beneath.includes(open)));
      const over = dialogOf(event); // for a click made by a key: a question that has opened meanwhile may be answered at once
      return hasClosed() && event.timeStamp - pressedAt < TWICE_MS && (over === null || beneath.includes(over));
    }

    const hear = (event: MouseEvent) => {
      const isSecond = isStray(event);
      pressedAt = event.timeStamp;
      if (isSecond) {
        event.stopPropagation();
        event.preventDefault();
      } else if (event.detail <= 1) begin(event);
    };
    const hearKey = (event: KeyboardEvent) => {
      const isPress = event.key === 'Enter' || event.key === ' '; // after any other key, the user is doing something else
      const isSecond = isPress && hasClosed() && event.timeStamp - pressedAt < TWICE_MS;
      if (isPress && !isSecond) begin(event); // a number pad closes without a click event
      pressedAt = isPress ? performance.now() : Number.NEGATIVE_INFINITY; // a busy page handles the key late, and its click has that time
    };
    addEventListener('click', hear, true);
    addEventListener('keydown', hearKey, true);
    return () => {
      removeEventListener('click', hear, true);
      removeEventListener('keydown', hearKey, true);
    };
  }, []);
}
