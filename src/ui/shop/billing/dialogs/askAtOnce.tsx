import { flushSync } from 'react-dom';

/** The question has the focus at once and not a picture later: a quick hand goes on with the number or the name. */
export function askAtOnce(open: () => void): void {
  flushSync(open);
  document.querySelector<HTMLElement>('[role="dialog"] input')?.focus();
}
