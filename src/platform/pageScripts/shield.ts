// Greys a page out while a box is open in front of it, and keeps clicks and keys from it. The browser could ignore all input of
// the page instead, but then we would not notice a click by which the user looks for the box, which may be hidden behind the
// page. It is sent to the browser as source text, so it can't use anything outside the function.

export interface ShieldTools {
  setShield(on: boolean): void;
}

export function shield(): void {
  if (self !== top) return;
  let veil: HTMLElement | null = null; // null when the page is not shielded

  // Added at the start, so that these listeners run before any of the page's.
  const events = ['pointerdown', 'pointerup', 'mousedown', 'mouseup', 'click', 'dblclick', 'auxclick', 'contextmenu'];
  const keys = ['keydown', 'keypress', 'keyup', 'beforeinput', 'paste', 'drop'];
  for (const event of [...events, ...keys]) {
    const stop = (e: Event) => {
      if (!veil || !e.isTrusted) return;
      e.preventDefault();
      e.stopImmediatePropagation();
    };
    addEventListener(event, stop, { capture: true });
  }

  const tools: ShieldTools = {
    setShield: (on) => {
      veil?.remove();
      veil = null;
      if (!on) return;
      veil = document.createElement('div');
      const sheet = new CSSStyleSheet(); // the page's content policy would block a style element
      sheet.replaceSync(
        ':host { all: initial; position: fixed; inset: 0; z-index: 2147483647; background: rgb(20 30 40 / .3); }',
      );
      veil.attachShadow({ mode: 'closed' }).adoptedStyleSheets = [sheet];
      document.documentElement.append(veil);
    },
  };
  Object.assign(globalThis, tools);
}
