// What the layer's own small windows look like: question boxes, the Save box, progress. Plain pages without a script of
// their own; the behaviour is put in afterwards, from outside. All texts come from the caller but the few of the Save box.

import type { BoxOptions, Letters } from './types.ts';

export interface PageFrame {
  readonly title: string;
  /** PNG as a `data:` address. */
  readonly icon: string;
  readonly rtl: boolean;
  readonly letters?: Letters | undefined;
}

/** What Escape and the close button mean: the first button is the harmless one unless the caller says otherwise. */
export const cancelIdOf = (o: BoxOptions) => o.cancelId ?? 0;

const STYLE = `
  :root { color-scheme: light; --ink: #1c2024; --soft: #555c66; --line: #aab1bb; --accent: #24527a; }
  * { box-sizing: border-box; }
  html, body { margin: 0; height: 100%; }
  body { display: flex; flex-direction: column; font: 15px/1.45 system-ui, 'Segoe UI', sans-serif; color: var(--ink);
    background: #fff; cursor: default; user-select: none; }
  main { flex: 1 1 auto; min-height: 0; overflow: auto; padding: 24px; display: flex; gap: 18px; }
  main > div { flex: 1; min-width: 0; }
  p { margin: 0; white-space: pre-line; overflow-wrap: anywhere; user-select: text; }
  .message { font-size: 17px; font-weight: 600; }
  .message.long { font-size: 16px; font-weight: 400; }
  .detail { margin-top: 8px; color: var(--soft); }
  svg { flex: none; width: 36px; height: 36px; }
  footer { flex: none; display: flex; flex-wrap: wrap; justify-content: flex-end; gap: 10px; padding: 14px 24px;
    background: #f4f5f7; border-top: 1px solid #dfe2e6; }
  footer.list { flex-direction: column; flex-wrap: nowrap; }
  button { min-height: 44px; min-width: 104px; padding: 8px 18px; font: inherit; color: var(--ink); background: #fff;
    border: 1px solid var(--line); border-radius: 6px; }
  button:hover { background: #eef0f3; }
  button.default { color: #fff; background: var(--accent); border-color: var(--accent); font-weight: 600; }
  button.default:hover { background: #1b4263; }
  button:focus, input:focus { outline: 3px solid #8db7db; outline-offset: 1px; }
  label { display: block; margin-bottom: 14px; font-size: 14px; color: var(--soft); }
  input { display: block; width: 100%; height: 44px; margin-top: 4px; padding: 0 12px; font: inherit; font-size: 16px;
    color: var(--ink); border: 1px solid var(--line); border-radius: 6px; }
  .problem { min-height: 22px; color: #b3261e; }
  .busy { height: 4px; margin-top: 18px; border-radius: 2px; background: #dfe2e6; overflow: hidden; }
  .busy::after { content: ''; display: block; width: 30%; height: 100%; background: var(--accent); border-radius: 2px;
    animation: pass 1.6s ease-in-out infinite alternate; }
  @keyframes pass { from { margin-inline-start: 0; } to { margin-inline-start: 70%; } }`;

const SIGNS: Record<BoxOptions['type'], { colour: string; drawing: string }> = {
  info: { colour: '#24527a', drawing: '<path d="M18 16v10M18 10v.5"/>' },
  question: { colour: '#24527a', drawing: '<path d="M13.5 14a4.5 4.5 0 1 1 6.6 4c-1.5.8-2.1 1.6-2.1 3.2M18 26.3v.4"/>' },
  warning: { colour: '#b25e00', drawing: '<path d="M18 10v10M18 25.5v.5"/>' },
  error: { colour: '#b3261e', drawing: '<path d="M13 13l10 10M23 13L13 23"/>' },
};

const LONG_MESSAGE = 90; // characters: bold type stands out only while there is little of it
const MANY_BUTTONS = 4; // from here on they stand one below the other, each with room for a long name

export function boxPage(frame: PageFrame, { type, message, detail, buttons, defaultId = 0 }: BoxOptions): string {
  const { colour, drawing } = SIGNS[type];
  const sign = `<svg viewBox="0 0 36 36" fill="none" stroke="#fff" stroke-width="3.2" stroke-linecap="round" aria-hidden="true">
    <circle cx="18" cy="18" r="18" fill="${colour}" stroke="none"/>${drawing}</svg>`;
  const choices = buttons.map(
    (text, place) => `<button${place === defaultId ? ' class="default"' : ''}>${escapeHtml(text)}</button>`,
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

function page({ title, icon, rtl, letters }: PageFrame, body: string): string {
  const ownLetters = letters ? `${letters.css} body { font-family: ${letters.family}, system-ui, 'Segoe UI', sans-serif; }` : '';
  return `<!doctype html><html dir="${rtl ? 'rtl' : 'ltr'}"><meta charset="utf-8"><title>${escapeHtml(title)}</title>
    <link rel="icon" href="${icon}"><style>${STYLE}${ownLetters}</style><body>${body}</body></html>`;
}

const escapeHtml = (text: string) =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;').replaceAll('"', '&quot;');
