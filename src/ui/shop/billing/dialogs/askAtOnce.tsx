import { flushSync } from 'react-dom';

/** Opens a dialog and focuses its first field in the same moment, so that what a fast cashier types next goes into that field. */
export function askAtOnce(open: () => void): void {
  flushSync(open);
  document.querySelector<HTMLElement>('[role="dialog"] input')?.focus();
}
