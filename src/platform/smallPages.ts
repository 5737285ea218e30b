// The HTML of the platform layer's small windows: question boxes, the Save box, progress. The pages contain no script; their
// behaviour is added from outside (smallPage.ts). All texts come from the caller, except for a few of the Save box.

import type { BoxOptions, Look } from './types.ts';

export interface PageFrame {
  readonly title: string;
  /** A PNG picture as a `data:` address. */
  readonly icon: string;
  readonly rtl: boolean;
  readonly look?: Look | undefined;
}

/** The button that Escape and the close button stand for: the first one, unless the caller names another. */
export const cancelIdOf = (o: BoxOptions) => o.cancelId ?? 0;

const STYLE = `
  :root { color-scheme: light; --text: #1c2024; --text-2: #555c66; --paper: #fff; --well: #f4f5f7; --line: #dfe2e6; --rim: #7b838e;
    --edge: #aab1bb; --next: #24527a; --next-lip: #183a58; --on-next: #fff; --info: #24527a; --warn: #8a4a00; --bad: #b3261e;
    --focus: #2f6fa8; }
  * { box-sizing: border-box; }
  html, body { margin: 0; height: 100%; }
  body { display: flex; flex-direction: column; font: 500 15px/1.45 system-ui, 'Segoe UI', sans-serif; color: var(--text);
    background: var(--paper); cursor: default; user-select: none; }
  main { flex: 1 1 auto; min-height: 0; overflow: auto; padding: 24px; display: flex; gap: 16px; }
  main > div { flex: 1; min-width: 0; }
  p { margin: 0; white-space: pre-line; overflow-wrap: anywhere; user-select: text; }
  .message { font-size: 17px; font-weight: 650; }
  .message.long { font-weight: 500; }
  .detail { margin-top: 8px; color: var(--text-2); }
  svg { flex: none; width: 36px; height: 36px; }
  footer { flex: none; display: flex; flex-wrap: wrap; justify-content: flex-end; gap: 8px; padding: 12px 16px;
    background: var(--well); border-top: 1px solid var(--line); }
  footer.list { flex-direction: column; flex-wrap: nowrap; }
  button { min-height: 48px; min-width: 104px; padding: 8px 16px 11px; font: inherit; font-weight: 600; color: var(--text);
    background: var(--paper); border: 0; border-radius: 6px;
    box-shadow: inset 0 0 0 1px var(--edge), inset 0 -3px 0 var(--edge); }
  button.default { color: var(--on-next); background: var(--next); box-shadow: inset 0 -3px 0 var(--next-lip); }
  button:active { padding: 11px 16px 8px; box-shadow: inset 0 0 0 1px var(--rim); }
  button:focus, input:focus { outline: 3px solid var(--focus); outline-offset: 2px; }
  label { display: block; margin-bottom: 14px; font-size: 14px; font-weight: 600; }
  input { display: block; width: 100%; height: 48px; margin-top: 6px; padding: 0 12px; font: inherit; font-size: 15px;
    color: var(--text); background: var(--paper); border: 1px solid var(--rim); border-radius: 6px; }
  .problem { min-height: 22px; color: var(--bad); }
  .busy { height: 4px; margin-top: 18px; border-radius: 2px; background: var(--line); overflow: hidden; }
  .busy::after { content: ''; display: block; width: 30%; height: 100%; background: var(--next); border-radius: 2px;
    animation: pass 1.6s ease-in-out infinite alternate; }
  @keyframes pass { from { margin-inline-start: 0; } to { margin-inline-start: 70%; } }`;

const SIGNS: Record<BoxOptions['type'], { colour: string; drawing: string }> = {
  info: { colour: 'var(--info)', drawing: '<path d="M18 16v10M18 10v.5"/>' },
  question: { colour: 'var(--info)', drawing: '<path d="M13.5 14a4.5 4.5 0 1 1 6.6 4c-1.5.8-2.1 1.6-2.1 3.2M18 26.3v.4"/>' },
  warning: { colour: 'var(--warn)', drawing: '<path d="M18 10v10M18 25.5v.5"/>' },
  error: { colour: 'var(--bad)', drawing: '<path d="M13 13l10 10M23 13L13 23"/>' },
};

const LONG_MESSAGE = 90; // characters; a longer message is not set in bold, which would no longer stand out
const MANY_BUTTONS = 4; // from this number on, buttons are stacked, so that each has room for a long name

export function boxPage(frame: PageFrame, box: BoxOptions): string {
  const { type, message, detail, buttons, defaultId = 0 } = box;
  // A button that cancels is not highlighted, though Enter presses it.
  const leadsOn = buttons.length === 1 || defaultId !== cancelIdOf(box);
  const { colour, drawing } = SIGNS[type];
  const sign = `<svg viewBox="0 0 36 36" fill="none" stroke="#fff" stroke-width="3.2" stroke-linecap="round" aria-hidden="true">
    <circle cx="18" cy="18" r="18" style="fill:${colour};stroke:none"/>${drawing}</svg>`;
  const choices = buttons.map(
    (text, place) => `<button${place === defaultId && leadsOn ? ' class="default"' : ''}>${escapeHtml(text)}</button>`,
  );
  return page(
    frame,
    `<main>${sign}<div role="alert"><p class="message${message.length > LONG_MESSAGE ? ' long' : ''}">${escapeHtml(message)}</p>${
      detail ? `<p class="detail">${escapeHtml(detail)}</p>` : ''
    }</div></main><footer${buttons.length >= MANY_BUTTONS ? ' class="list"' : ''}>${choices.join('')}</footer>`,
  );
}

export function savePage(frame: PageFrame, folder: string, name: string): string {
  return page(
    frame,
    `<main><div><label>Name<input id="name" value="${escapeHtml(name)}" spellcheck="false" autocomplete="off"></label>
      <label>Folder<input id="folder" value="${escapeHtml(folder)}" spellcheck="false" autocomplete="off"></label>
      <p class="problem" role="alert"></p></div></main>
    <footer><button id="cancel">Cancel</button><button id="save" class="default">Save</button></footer>`,
  );
}

export function progressPage(frame: PageFrame, text: string): string {
  return page(
    frame,
    `<main><div role="status"><p class="message" dir="auto">${escapeHtml(text)}</p><div class="busy"></div></div></main>`,
  );
}

function page({ title, icon, rtl, look }: PageFrame, body: string): string {
  const ownLook = look
    ? `${look.css} :root { ${look.colours} } body { font-family: ${look.family}, system-ui, 'Segoe UI', sans-serif; }`
    : '';
  return `<!doctype html><html dir="${rtl ? 'rtl' : 'ltr'}"><meta charset="utf-8"><title>${escapeHtml(title)}</title>
    <link rel="icon" href="${icon}"><style>${STYLE}${ownLook}</style><body>${body}</body></html>`;
}

const escapeHtml = (text: string) =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;').replaceAll('"', '&quot;');
