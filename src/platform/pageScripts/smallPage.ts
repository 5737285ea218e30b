// Behaviour of the platform layer's small windows. A new window takes the focus, and with it the keystrokes of a barcode scanner,
// whose Enter would press the focused button; so keys only count when a person can have typed them. It is sent to the browser as
// source text, so it can't use anything outside the function.

import type { Combination, KeyFate, PressedKey } from './port.ts';

export interface SmallPageOptions {
  readonly defaultId: number;
  readonly cancelId: number;
}

export interface SmallPageTools {
  /** Resolves with the index of the next button that is pressed; Escape presses the one that cancels. */
  nextPress(): Promise<number>;
  /** Shows why a form can't be accepted yet. With `goOn`, the last button shows that text until something else is typed. */
  tellProblem(text: string, goOn: string | null): void;
}

export function smallPage(
  { defaultId, cancelId }: SmallPageOptions,
  fateOfKey: (list: readonly Combination[], pressed: PressedKey, zoom: number) => KeyFate,
): void {
  const DEAF_MS = 700; // keys are ignored at first: nobody reads a question faster, and a scan in progress has ended by then
  const SCAN_PAUSE_MS = 150; // a scanner sends its Enter right after the last character
  const SCAN_STEP_MS = 50; // between two characters of a scan; few people type several so fast
  const SCAN_LENGTH = 4; // characters; only in windows with text fields: elsewhere a single one already counts as a scan
  const SPACE_MS = 60; // a space inside a scan is followed by the next character within this time

  const buttons = [...document.querySelectorAll('button')];
  const fields = document.querySelectorAll('input');
  const shownAt = performance.now();
  let lastCharacterAt = Number.NEGATIVE_INFINITY;
  let run = 0; // number of characters in a row that came as fast as a scanner's
  let spacePress: ReturnType<typeof setTimeout> | undefined;
  let press: (place: number) => void = () => {};

  const problem = document.querySelector('.problem');
  const lastButton = buttons.at(-1);
  const usualText = lastButton?.textContent ?? '';
  const showProblem = (text: string, goOn: string | null) => {
    if (problem) problem.textContent = text;
    if (lastButton) lastButton.textContent = goOn ?? usualText;
  };
  const tools: SmallPageTools = {
    nextPress: () =>
      new Promise((resolve) => {
        press = resolve;
      }),
    tellProblem: showProblem,
  };
  addEventListener('input', () => showProblem('', null));
  Object.assign(globalThis, tools);

  for (const [place, button] of buttons.entries()) button.addEventListener('click', (e) => e.isTrusted && press(place));
  const pressFocused = () => {
    const focused = document.activeElement;
    press(focused instanceof HTMLButtonElement ? buttons.indexOf(focused) : defaultId);
  };

  const endsScan = (now: number) => {
    return now - lastCharacterAt < SCAN_PAUSE_MS && (fields.length === 0 || run >= SCAN_LENGTH);
  };

  function keyDown(e: KeyboardEvent): void {
    const now = performance.now();
    const inField = document.activeElement instanceof HTMLInputElement;
    const isCharacter = e.key.length === 1 && !e.ctrlKey && !e.altKey && !e.metaKey;
    const isScan = endsScan(now);
    clearTimeout(spacePress);
    if (isCharacter) {
      run = now - lastCharacterAt < SCAN_STEP_MS ? run + 1 : 1;
      lastCharacterAt = now;
    }
    if (now - shownAt < DEAF_MS) {
      e.preventDefault();
      return;
    }
    if (e.key === 'Enter') {
      e.preventDefault();
      if (!e.repeat && !isScan) pressFocused();
      return;
    }
    if (e.key === ' ' && !inField) {
      e.preventDefault();
      if (!e.repeat && !isScan) spacePress = setTimeout(pressFocused, SPACE_MS);
      return;
    }
    if (e.key === 'Escape') {
      press(cancelId);
      return;
    }
    const { code, key, ctrlKey: ctrl, shiftKey: shift, altKey: alt } = e;
    const fate = fateOfKey([], { code, key, ctrl, shift, alt, altGraph: e.getModifierState('AltGraph') }, 1);
    if (fate !== 'let') e.preventDefault();
  }

  addEventListener('keydown', (e) => e.isTrusted && keyDown(e), true);
  addEventListener('contextmenu', (e) => !(e.target instanceof HTMLInputElement) && e.preventDefault());
  addEventListener('dragover', (e) => e.preventDefault());
  addEventListener('drop', (e) => e.preventDefault());
  (fields[0] ?? buttons[defaultId])?.focus();
  if (fields[0]) fields[0].setSelectionRange(0, fields[0].value.replace(/\.\w+$/, '').length); // typing keeps the extension
}
