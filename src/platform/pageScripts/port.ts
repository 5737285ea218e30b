// The messages between the two page scripts and the program. Types only, because the scripts are sent as source text.

/** What a page's own script can use to reach the program. */
export interface PagePort {
  /** Rejects with the program's error, its `code` kept. */
  call(channel: string, value: unknown): Promise<unknown>;
  send(channel: string, value: unknown): void;
  /** Blocks the page until the answer is there: only for values that are needed before the page's code runs. */
  load(channel: string): string;
  on(channel: string, fn: (value: unknown) => void): () => void;
}

/** Messages from the page's own script context. Page code can forge them, so none may do more than the page itself could. */
export type PageWord =
  | { readonly kind: 'call'; readonly id: number; readonly channel: string; readonly value?: unknown }
  | { readonly kind: 'send'; readonly channel: string; readonly value?: unknown }
  /** An off-screen frame was created in place of a print pop-up; `name` is the frame's name. */
  | { readonly kind: 'popup'; readonly name: string }
  /** An object URL was created: a later download of it doesn't report the MIME type. */
  | { readonly kind: 'objectUrl'; readonly url: string; readonly mime: string };

/** Every message has a number within its document, so that a load can wait for the earlier ones. */
export type NumberedPageWord = PageWord & { readonly document: string; readonly number: number };

/** Messages to the page's own script context. */
export type ProgramWord =
  | (Answered & { readonly kind: 'answer'; readonly value?: unknown })
  /**
   * The answer is long, and the page fetches it from the private path: inside a script it would block page and program for
   * seconds.
   */
  | (Answered & { readonly kind: 'waits' })
  | (Answered & { readonly kind: 'failure'; readonly message: string; readonly code?: string })
  | { readonly kind: 'push'; readonly channel: string; readonly value?: unknown };

/** Identifies the call by document and number, because a reload starts counting again. */
interface Answered {
  readonly document: string;
  readonly id: number;
}

/** Messages from the isolated script context, which page code cannot reach. */
export interface Signals {
  /** The window got the focus, or lost it. */
  focus: boolean;
  /** Somebody works in the window. */
  input: null;
  /** The window's size has changed. The browser may report the new outer size only later. */
  resized: null;
  /** Index of the program's shortcut that was pressed. */
  shortcut: number;
  /** Address of a link that would open a new window. */
  open: string;
  /** The page wants to go to an address that causes no request, so the request rules would not see it. */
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

/** The functions of the isolated script that the program can call. */
export interface IsolatedTools {
  deliver(text: string): void;
  /**
   * Shows a strip at the window's edge, in place of one with the same key. A pressed button is reported by the signal `strip`.
   */
  showStrip(strip: Strip): void;
  removeStrip(key: string): void;
  /** Opens the browser's print box for the frame, even if the page has replaced the frame's `print`. */
  printFrame(name: string): void;
  removeFrame(name: string): void;
}

export interface Combination {
  /** The key's place on the board ("KeyU", "F5"), not its letter: that changes with the layout. */
  readonly code: string;
  readonly ctrl: boolean;
  readonly shift: boolean;
  readonly alt: boolean;
  /** 'browser': the browser performs its own action. */
  readonly run: 'program' | 'browser';
  /** The program acts only when the page has not used the key itself. */
  readonly pageFirst?: boolean;
}

export interface PressedKey {
  readonly code: string;
  /** The character that it types, or the key's name. */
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
