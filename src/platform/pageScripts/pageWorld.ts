// Runs in the page's own script context before any page code: creates the port for the page's script, and replaces browser
// functions that a till must not have. It is sent to the browser as source text, so it can't use anything outside the function.

import type { NumberedPageWord, PagePort, PageWord, ProgramWord } from './port.ts';

export interface PageWorldOptions {
  readonly origin: string;
  readonly fromPage: string;
  readonly toPage: string;
  /** Private path of our origin; the program answers it while the page's script is blocked. */
  readonly waitPath: string;
}

export function pageWorld(
  o: PageWorldOptions,
  plainJson: (value: unknown) => string | undefined,
  pageScript: ((port: PagePort) => void) | null,
): void {
  if (self !== top || location.origin !== o.origin) return;

  const document_ = crypto.randomUUID();
  let number = 0;
  const say = (word: PageWord, value?: unknown) => {
    const text = plainJson(value); // before the number is taken: a value that is refused must leave no gap
    number += 1;
    const numbered: NumberedPageWord = { ...word, document: document_, number };
    const head = JSON.stringify(numbered);
    const detail = text === undefined ? head : `${head.slice(0, -1)},"value":${text}}`;
    dispatchEvent(new CustomEvent(o.fromPage, { detail }));
  };

  /** Blocks the page until the program has answered. */
  const ask = (what: 'load' | 'open', subject: string): string => {
    const query = new URLSearchParams({ what, subject, document: document_, after: String(number) });
    const request = new XMLHttpRequest();
    request.open('GET', `${o.origin}${o.waitPath}?${query}`, false);
    request.send();
    if (request.status !== 200) throw new Error(request.responseText || `no answer to ${what}`);
    return request.responseText;
  };

  const fetchAnswer = async (id: number): Promise<unknown> => {
    const query = new URLSearchParams({ what: 'answer', subject: String(id), document: document_ });
    const response = await fetch(`${o.origin}${o.waitPath}?${query}`);
    if (!response.ok) throw new Error('the answer is gone');
    return response.json();
  };

  addEventListener(o.toPage, (e) => e.preventDefault()); // tells the sender that the page has received it

  if (pageScript) {
    const waiting = new Map<number, { resolve: (value: unknown) => void; reject: (error: Error) => void }>();
    const listeners = new Map<string, Set<(value: unknown) => void>>();
    let lastId = 0;

    addEventListener(o.toPage, (e) => {
      const word: ProgramWord = JSON.parse((e as CustomEvent<string>).detail);
      if (word.kind === 'push') {
        for (const fn of [...(listeners.get(word.channel) ?? [])]) fn(word.value);
        return;
      }
      if (word.document !== document_) return;
      const call = waiting.get(word.id);
      waiting.delete(word.id);
      if (word.kind === 'answer') call?.resolve(word.value);
      else if (word.kind === 'waits') call?.resolve(fetchAnswer(word.id));
      else call?.reject(Object.assign(new Error(word.message), word.code === undefined ? {} : { code: word.code }));
    });

    pageScript(
      Object.freeze<PagePort>({
        call: (channel, value) =>
          new Promise((resolve, reject) => {
            lastId += 1;
            const id = lastId;
            waiting.set(id, { resolve, reject });
            try {
              say({ kind: 'call', id, channel }, value);
            } catch (error) {
              waiting.delete(id);
              throw error;
            }
          }),
        send: (channel, value) => say({ kind: 'send', channel }, value),
        load: (channel) => ask('load', channel),
        on: (channel, fn) => {
          const set = listeners.get(channel) ?? new Set();
          listeners.set(channel, set.add(fn));
          return () => {
            set.delete(fn);
          };
        },
      }),
    );
  }

  // Only the program opens windows. The page gets the window of an off-screen frame instead, and only for printing.
  const POPUP_PX = { width: 800, height: 1100 };
  const LOOK_AGAIN_MS = 50;
  const MOST_LOOKS = 60; // after so many looks the program won't take over, and the browser's own print box opens
  let popups = 0;
  window.open = (url) => {
    const address = String(url ?? '').trim();
    if (ask('open', address === '' ? 'about:blank' : new URL(address, location.href).href) !== 'print') return null;
    popups += 1;
    const name = `print-popup-${popups}`;
    const frame = Object.assign(document.createElement('iframe'), { name, tabIndex: -1 });
    Object.assign(frame.style, {
      position: 'fixed',
      left: '-10000px',
      top: '0',
      width: `${POPUP_PX.width}px`,
      height: `${POPUP_PX.height}px`,
      border: '0',
    });
    document.documentElement.append(frame);
    const popup = frame.contentWindow;
    if (!popup) return null;
    // A real pop-up would take the focus from the scanner, and would be closed before the printer has its text.
    popup.focus = () => {};
    popup.close = () => {};
    // The program replaces this `print` with its own, on a busy computer a moment later. If the page prints before that, the call
    // waits, so that no receipt is lost.
    const browsersPrint = popup.print;
    let looks = 0;
    const printSoon = () => {
      looks += 1;
      if (popup.print !== printSoon) popup.print();
      else if (looks > MOST_LOOKS) browsersPrint.call(popup);
      else setTimeout(printSoon, LOOK_AGAIN_MS);
    };
    popup.print = printSoon;
    say({ kind: 'popup', name });
    return popup;
  };

  const createObjectURL = URL.createObjectURL;
  URL.createObjectURL = (data) => {
    const url = createObjectURL.call(URL, data);
    if (data instanceof Blob) say({ kind: 'objectUrl', url, mime: data.type });
    return url;
  };
}
