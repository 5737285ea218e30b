// What the two page scripts and the program agree on. Types only: the scripts travel as text.

/** What a page's own script gets to speak with the program. */
export interface PagePort {
  /** Rejects with the program's error, its `code` kept. */
  call(channel: string, value: unknown): Promise<unknown>;
  send(channel: string, value: unknown): void;
  /** The page waits for it: only for what must stand before its first line. */
  load(channel: string): string;
  on(channel: string, fn: (value: unknown) => void): () => void;
}

/** From the page's own world. Page code can forge these, so none may do more than the page itself could. */
export type PageWord =
  | { readonly kind: 'call'; readonly id: number; readonly channel: string; readonly value?: unknown }
  | { readonly kind: 'send'; readonly channel: string; readonly value?: unknown }
  /** An off-screen frame stands for a print pop-up; `name` is its frame's name. */
  | { readonly kind: 'popup'; readonly name: string }
  /** An address was made for data in the page: a later download does not tell the type. */
  | { readonly kind: 'objectUrl'; readonly url: string; readonly mime: string };

/** Each word carries its number within its document, so that a load can wait for the ones before it. */
export type NumberedPageWord = PageWord & { readonly document: string; readonly number: number };

/** To the page's own world. */
export type ProgramWord =
  | (Answered & { readonly kind: 'answer'; readonly value?: unknown })
  /** It is long, and waits for the page at the private path: written into a script it would hold up page and program for seconds. */
  | (Answered & { readonly kind: 'waits' })
  | (Answered & { readonly kind: 'failure'; readonly message: string; readonly code?: string })
  | { readonly kind: 'push'; readonly channel: string; readonly value?: unknown };

/** Which call: a reload may have begun a new count since. */
interface Answered {
  readonly document: string;
  readonly id: number;
}

/** From the isolated world, which the page cannot reach. */
export interface Signals {
  /** The window got the focus, or lost it. */
  focus: boolean;
  /** Somebody works in the window. */
  input: null;
  /** The window was drawn smaller or larger. Its outer size may be known here only later. */
  resized: null;
  /** A shortcut of the program, by its place in the list. */
  shortcut: number;
  /** A link that asks for a window of its own. */
  open: string;
  /** The page wants to go to an address that no request would tell of. */
  leave: string;
  strip: { readonly key: string; readonly button: number };
}

export interface Strip {
  readonly key: string;
  readonly type: 'info' | 'question' | 'warning' | 'error';
  readonly title: string;
  readonly message: string;
  readonly detail: string;
  readonly buttons: readonly string[];
  readonly look?: { readonly family: string; readonly css: string; readonly colours: string } | undefined;
  readonly defaultId: number;
  readonly rtl: boolean;
}

/** What the program can ask of the isolated script. */
export interface IsolatedTools {
  deliver(text: string): void;
  /** Draws a strip at the window's edge; one with the same key takes its place. The answer is the signal `strip`. */
  showStrip(strip: Strip): void;
  removeStrip(key: string): void;
  /** The frame's own print box, whatever the page made of its `print`. */
  printFrame(name: string): void;
  removeFrame(name: string): void;
}

export interface Combination {
  /** The key's place on the board ("KeyU", "F5"), not its letter: that changes with the layout. */
  readonly code: string;
  readonly ctrl: boolean;
  readonly shift: boolean;
  readonly alt: boolean;
  /** 'browser': its own action is wanted. */
  readonly run: 'program' | 'browser';
  /** The program acts only on a press that the page has no use for. */
  readonly pageFirst?: boolean;
}

export interface PressedKey {
  readonly code: string;
  /** What it types, or the key's name. */
  readonly key: string;
  /** Ctrl, or Command on a Mac. */
  readonly ctrl: boolean;
  readonly shift: boolean;
  readonly alt: boolean;
  /** The right Alt key of many layouts, which types further characters; some systems report it as Ctrl with Alt. */
  readonly altGraph: boolean;
}

/** 'let': the browser may act on it; 'stop': it must not; a number: the program's shortcut at that place of the list. */
export type KeyFate = 'let' | 'stop' | number;
