// Runs in every page of ours, in a script context that page code cannot reach: reports keys, focus, links and closing to the
// program, draws the strips, and passes on the page's messages. It is sent to the browser as source text, so it can't use
// anything outside the function.

import type { Combination, IsolatedTools, KeyFate, PressedKey, Signals, Strip } from './port.ts';

export interface IsolatedOptions {
  readonly origin: string;
  /** Global names of the function that calls the program, and of the functions that the program calls. */
  readonly binding: string;
  readonly tools: string;
  /** Names of the events between the two script contexts. */
  readonly fromPage: string;
  readonly toPage: string;
  readonly shortcuts: readonly Combination[];
}

export function isolated(
  o: IsolatedOptions,
  fateOfKey: (list: readonly Combination[], pressed: PressedKey, zoom: number) => KeyFate,
): void {
  if (self !== top || location.origin !== o.origin) return;

  const world = globalThis as unknown as Record<string, unknown>;
  const reach = world[o.binding] as (text: string) => void;
  const tell = <S extends keyof Signals>(signal: S, value: Signals[S]) => reach(`${signal}\n${JSON.stringify(value)}`);
  /** Ignores events that page code has created: only a person's input counts. */
  const listen = <E extends keyof WindowEventMap>(event: E, fn: (e: WindowEventMap[E]) => void, capture = true) =>
    addEventListener(event, (e) => e.isTrusted && fn(e), { capture, passive: false });

  // Messages of the page. Their text is passed on unread; the first line tells them from our own signals.
  addEventListener(o.fromPage, (e) => reach(`page\n${(e as CustomEvent<string>).detail}`));

  // Focus and input.
  listen('focus', (e) => e.target === window && tell('focus', true));
  listen('blur', (e) => e.target === window && tell('focus', false));
  if (document.hasFocus()) tell('focus', true);
  const INPUT_EVERY_MS = 500;
  let inputTold = -INPUT_EVERY_MS;
  const input = (e: Event) => {
    if (e.timeStamp - inputTold < INPUT_EVERY_MS) return;
    inputTold = e.timeStamp;
    tell('input', null);
  };
  listen('pointerdown', input);
  listen('keydown', input);
  listen('wheel', input);

  // Size. The browser can't enforce a smallest size, so the program does.
  listen('resize', () => tell('resized', null));

  // Keys and zoom.
  const isMac = navigator.platform.startsWith('Mac');
  const zoom = () => outerWidth / innerWidth;
  listen('keydown', (e) => {
    if (e.isComposing || e.key === 'Process') return;
    const pressed = {
      code: e.code,
      key: e.key,
      ctrl: isMac ? e.metaKey : e.ctrlKey,
      shift: e.shiftKey,
      alt: e.altKey && !isMac,
      altGraph: e.getModifierState('AltGraph'),
    };
    const fate = fateOfKey(o.shortcuts, pressed, zoom());
    if (fate === 'let') return;
    e.preventDefault();
    if (fate === 'stop' || (o.shortcuts[fate]?.pageFirst && isUsedByPage(e))) return;
    if (!e.repeat) tell('shortcut', fate);
  });
  /** Sends the page a copy of the key event instead of the original: only so can we tell whether the page has prevented it. */
  const isUsedByPage = (e: KeyboardEvent) => {
    e.stopImmediatePropagation();
    return !(e.target ?? document).dispatchEvent(new KeyboardEvent(e.type, e));
  };
  listen('wheel', (e) => {
    if (!e.ctrlKey) return;
    const code = e.deltaY < 0 ? 'NumpadAdd' : 'NumpadSubtract';
    const pressed = { code, key: '', ctrl: true, shift: false, alt: false, altGraph: false };
    if (fateOfKey([], pressed, zoom()) === 'stop') e.preventDefault();
  });

  // Context menus and drops. A page's own drop zone prevents the event itself, so this listener must run after the page's.
  const isTextField = (e: Event) => {
    const [target] = e.composedPath();
    if (target instanceof HTMLInputElement) return !['button', 'checkbox', 'radio', 'submit', 'image'].includes(target.type);
    return target instanceof HTMLTextAreaElement || (target instanceof HTMLElement && target.isContentEditable);
  };
  listen('contextmenu', (e) => {
    if (!isTextField(e)) e.preventDefault();
  });
  const refuseDrop = (e: DragEvent) => {
    if (e.defaultPrevented || (isTextField(e) && !e.dataTransfer?.types.includes('Files'))) return;
    e.preventDefault();
    if (e.dataTransfer) e.dataTransfer.dropEffect = 'none';
  };
  listen('dragover', refuseDrop, false);
  listen('drop', refuseDrop, false);

  // Links that would open a normal browser window.
  const openLink = (e: MouseEvent) => {
    const link = e.composedPath().find((n) => n instanceof HTMLAnchorElement || n instanceof HTMLAreaElement);
    if (e.defaultPrevented || !link?.href || link.hasAttribute('download')) return;
    const staysHere = ['', '_self', '_top', '_parent'].includes(link.target.toLowerCase());
    if (staysHere && e.button === 0 && !e.ctrlKey && !e.shiftKey && !e.metaKey && !e.altKey) return;
    e.preventDefault();
    if (e.button <= 1) tell('open', link.href);
  };
  listen('click', openLink, false);
  listen('auxclick', openLink, false);

  // Leaving the page. When the page reloads or changes its address, a "navigate" event comes first; a request to close has none,
  // and is stopped.
  let leaving = false;
  navigation.addEventListener('navigate', (e) => {
    if (e.destination.sameDocument || e.downloadRequest !== null) return;
    if (!/^https?:/.test(e.destination.url)) {
      e.preventDefault();
      tell('leave', e.destination.url);
      return;
    }
    leaving = true;
  });
  addEventListener('beforeunload', (e) => {
    if (!leaving) e.preventDefault();
    leaving = false;
  });

  // Strips. The page can neither read nor press them, and the field that is being typed in keeps the focus.
  const strips = new Map<string, HTMLElement>();
  let shelf: { host: HTMLElement; root: ShadowRoot } | null = null;

  function openShelf() {
    if (shelf) return shelf;
    const host = document.createElement('div');
    const root = host.attachShadow({ mode: 'closed' });
    const sheet = new CSSStyleSheet(); // the page's content policy would block a style element
    sheet.replaceSync(`
      :host { all: initial; position: fixed; inset: 0 0 auto 0; z-index: 2147483647; display: block; }
      section { --text: #1c2024; --text-2: #555c66; --paper: #fff; --edge: #aab1bb; --rim: #7b838e; --next: #24527a;
        --next-lip: #183a58; --on-next: #fff; --info: #24527a; --warn: #8a4a00; --bad: #b3261e;
        display: flex; flex-wrap: wrap; align-items: center; gap: 8px 16px; padding: 8px 16px; margin: 0;
        font: 500 15px/1.4 system-ui, sans-serif; color: var(--text); background: var(--paper); border-bottom: 1px solid var(--rim);
        border-inline-start: 6px solid var(--info); box-shadow: 0 2px 8px rgb(0 0 0 / .2); }
      section.warning { border-inline-start-color: var(--warn); } section.error { border-inline-start-color: var(--bad); }
      div { flex: 1 1 320px; } b, span { display: block; white-space: pre-line; overflow-wrap: anywhere; }
      b { font-weight: 650; } span.detail { color: var(--text-2); font-size: 13px; } nav { display: flex; gap: 8px; }
      button { min-height: 48px; min-width: 88px; padding: 0 16px 3px; font: inherit; font-weight: 600; cursor: pointer;
        color: var(--text); background: var(--paper); border: 0; border-radius: 6px;
        box-shadow: inset 0 0 0 1px var(--edge), inset 0 -3px 0 var(--edge); }
      button.default { color: var(--on-next); background: var(--next); box-shadow: inset 0 -3px 0 var(--next-lip); }`);
    root.adoptedStyleSheets = [sheet];
    shelf = { host, root };
    return shelf;
  }

  let faces: CSSStyleSheet | null = null; // fonts can only be declared in the document, not in the shadow root
  function drawWith({ family, css, colours }: NonNullable<Strip['look']>, section: HTMLElement): void {
    if (!faces) {
      faces = new CSSStyleSheet();
      faces.replaceSync(css);
      document.adoptedStyleSheets.push(faces);
    }
    section.style.cssText = colours;
    section.style.fontFamily = `${family}, system-ui, sans-serif`;
  }

  function drawStrip(s: Strip): HTMLElement {
    const section = document.createElement('section');
    if (s.look) drawWith(s.look, section);
    section.className = s.type;
    section.dir = s.rtl ? 'rtl' : 'ltr';
    const words = document.createElement('div');
    for (const [tag, className, text] of [
      ['b', 'title', s.title],
      ['span', 'message', s.message],
      ['span', 'detail', s.detail],
    ] as const) {
      if (!text) continue;
      words.append(Object.assign(document.createElement(tag), { className, textContent: text }));
    }
    const buttons = document.createElement('nav');
    for (const [place, text] of s.buttons.entries()) {
      const button = Object.assign(document.createElement('button'), { textContent: text, tabIndex: -1 });
      if (place === s.defaultId) button.className = 'default';
      button.addEventListener('click', (e) => e.isTrusted && tell('strip', { key: s.key, button: place }));
      buttons.append(button);
    }
    section.addEventListener('mousedown', (e) => e.preventDefault()); // keeps the focus where it is
    section.append(words, buttons);
    return section;
  }

  // While the browser's print box is open, the page receives no events. Messages are kept, in order, until it does again.
  const HEARS_AGAIN_MS = 50;
  const undelivered: string[] = [];
  const deliverAll = () => {
    while (undelivered.length > 0) {
      const isHeard = !dispatchEvent(new CustomEvent(o.toPage, { detail: undelivered[0], cancelable: true }));
      if (!isHeard) return void setTimeout(deliverAll, HEARS_AGAIN_MS);
      undelivered.shift();
    }
  };

  const tools: IsolatedTools = {
    deliver: (text) => {
      undelivered.push(text);
      if (undelivered.length === 1) deliverAll();
    },
    showStrip: (s) => {
      const { host, root } = openShelf();
      const strip = drawStrip(s);
      const old = strips.get(s.key);
      if (old) old.replaceWith(strip);
      else root.append(strip);
      strips.set(s.key, strip);
      if (!host.isConnected) document.documentElement.append(host);
    },
    removeStrip: (key) => {
      strips.get(key)?.remove();
      strips.delete(key);
      if (strips.size === 0) shelf?.host.remove();
    },
    // In this script context, the frame's `print` is still the browser's own.
    printFrame: (name) => frameOf(name)?.contentWindow?.print(),
    removeFrame: (name) => frameOf(name)?.remove(),
  };
  const frameOf = (name: string) => document.querySelector<HTMLIFrameElement>(`iframe[name="${CSS.escape(name)}"]`);
  world[o.tools] = Object.freeze(tools);
}
