// While the till is locked, no key may reach the screens below: a scanner types like a keyboard, and screens listen on the window for it.
// So the gate has to stand there before all of them. The program's menu and the list of waiting bills stay closed too; what the browser
// itself does with a key (load again, close) is left alone.

export interface KeyGate {
  /** From now on every key press comes here and goes nowhere else; null opens the gate. */
  take(hear: ((event: KeyboardEvent) => void) | null): void;
  remove(): void;
}

/** Keys that the program acts on unless a page has used them. */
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
