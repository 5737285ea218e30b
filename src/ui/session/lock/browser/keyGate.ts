// While the till is locked, no key may reach the screens below: scanners type like keyboards, and screens listen on the window for them. So
// the gate has to add its listeners before all others. It also blocks the program's shortcuts for its menu and the list of waiting bills;
// the browser's own (reload, close) still work.

export interface KeyGate {
  /** From now on, all key events go to `hear` and nowhere else; null opens the gate. */
  take(hear: ((event: KeyboardEvent) => void) | null): void;
  remove(): void;
}

/** Shortcuts that the main process handles unless a page has used them. */
const opensProgram = ({ code, ctrlKey, shiftKey }: KeyboardEvent) => code === 'F10' || (code === 'KeyU' && ctrlKey && shiftKey);

const KEY_EVENTS = ['keydown', 'keypress', 'keyup'] as const;

export function createKeyGate(page: Window): KeyGate {
  let hear: ((event: KeyboardEvent) => void) | null = null;
  const onKey = (event: KeyboardEvent) => {
    if (!hear) return;
    event.stopImmediatePropagation();
    if (opensProgram(event)) event.preventDefault();
    if (event.type === 'keydown') hear(event);
  };
  for (const type of KEY_EVENTS) page.addEventListener(type, onKey, { capture: true });
  return Object.freeze<KeyGate>({
    take(next) {
      hear = next;
    },
    remove() {
      for (const type of KEY_EVENTS) page.removeEventListener(type, onKey, { capture: true });
    },
  });
}
