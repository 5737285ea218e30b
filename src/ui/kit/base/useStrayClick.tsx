import { useEffect } from 'react';

const DIALOG = '[role="dialog"], [data-passing]'; // the latter: a form that comes and goes in the middle of a page, or the bill of one customer
const TWICE_MS = 300; // two presses of one finger; who reads what came after the first takes longer

const openDialogs = (): readonly Element[] => [...document.querySelectorAll(DIALOG)];
const dialogOf = ({ target }: Event) => (target instanceof Element ? target.closest(DIALOG) : null);
/** What the press was for: a row may go with it and the next one move up, but who sees another screen or dialog there meant neither. */
const placeOf = ({ target }: Event) =>
  target instanceof Element ? (target.closest(`${DIALOG}, main`) ?? target.closest('button, a') ?? target) : null;

/**
 * Some press every button twice. When the first press closes a dialog or leaves a screen, the second would press whatever lies there now, or the button
 * that has the focus again and opens the same dialog anew; and a dialog that the first click has opened would close at the second, beside it. It ends here.
 */
export function useStrayClick(): void {
  useEffect(() => {
    let place: Element | null = null; // in which a row of presses began
    let beneath: readonly Element[] = []; // what was open then
    let pressedAt = Number.NEGATIVE_INFINITY;

    const hasGone = () => place !== null && !place.isConnected;
    const hasClosed = () => hasGone() && place?.matches(DIALOG) === true;

    function begin(event: Event): void {
      place = placeOf(event);
      beneath = openDialogs();
    }
    function isStray(event: MouseEvent): boolean {
      if (event.detail > 0) return event.detail > 1 && (hasGone() || openDialogs().some((open) => !beneath.includes(open)));
      const over = dialogOf(event); // by a key: a question that came meanwhile may be answered as fast as one can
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
      const isPress = event.key === 'Enter' || event.key === ' '; // with any other key he went on to something else
      const isSecond = isPress && hasClosed() && event.timeStamp - pressedAt < TWICE_MS;
      if (isPress && !isSecond) begin(event); // a pad of digits closes without a click
      pressedAt = isPress ? performance.now() : Number.NEGATIVE_INFINITY; // a busy page hears it late, and its click has that time
    };
    addEventListener('click', hear, true);
    addEventListener('keydown', hearKey, true);
    return () => {
      removeEventListener('click', hear, true);
      removeEventListener('keydown', hearKey, true);
    };
  }, []);
}
