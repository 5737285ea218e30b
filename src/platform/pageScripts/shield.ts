// Keeps a page out of reach while a box stands in front of it: it looks out of reach, and gets no click and no key. The
// browser could ignore all input of the page instead, but then nobody would hear that the user looks for the box, which may
// have come to lie behind. It travels as text, so it uses nothing from outside itself.

export interface ShieldTools {
  setShield(on: boolean): void;
}

export function shield(): void {
  if (self !== top) return;
  let veil: HTMLElement | null = null; // only while the page is shielded

  // Before any listener of the page, so they stand here from the start.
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
      const sheet = new CSSStyleSheet(); // a style element would fall under the page's policy
      sheet.replaceSync(
        ':host { all: initial; position: fixed; inset: 0; z-index: 2147483647; background: rgb(20 30 40 / .3); }',
      );
      veil.attachShadow({ mode: 'closed' }).adoptedStyleSheets = [sheet];
      document.documentElement.append(veil);
    },
  };
  Object.assign(globalThis, tools);
}
