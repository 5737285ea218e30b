// The public interface of the desktop layer. The rest of the program uses only these types, and the outer address of its pages;
// nothing here knows the program's purpose.

import type { Protocol } from 'devtools-protocol/types/protocol.js';

export type { PagePort } from './pageScripts/port.ts';

export type Off = () => void;
export type Permission = Protocol.Browser.PermissionType;
export interface PlatformOptions {
  name: string; // 'zelmar'
  title: string; // for every box without a title of its own
  dataDir: string | null; // null: temporary profile, nothing is created in the data folder
  appId: string; // as in the installer's shortcut: Windows only shows notifications of a program with such an id
  outer: string;
  inner: string;
  icon: string; // PNG file for the layer's own boxes
  look?: Look; // look of the layer's own boxes and strips
  permissions: Permission[]; // all others are denied
  schemes: Record<string, SchemeHandler>; // by URL scheme: 'app', 'app-img'
  rules: Rules;
  shortcuts: Shortcut[];
  devTools: boolean;
  devPort: boolean;
  lost?(): void; // no browser stays alive: there will be no window any more
  log(event: string, data?: Record<string, unknown>): void;
}
export interface Look {
  family: string;
  css: string; // its font faces, at addresses of the program's own host
  colours: string; // '--text:#111;--next:#080;': see STYLE in smallPages.ts
}
export interface Platform {
  windows: Windows;
  messages: Messages;
  dialogs: Dialogs;
  notices: Notices;
  printing: Printing;
  keys: KeyStore;
  outside: Outside;
  systemEnd: SystemEnd;
  close(): Promise<void>; // ends both browsers
  relaunch(env: NodeJS.ProcessEnv): void; // call it last, right before process.exit
}
export interface Instance {
  onSecond(fn: () => void): Off;
  closing(): void;
  release(): void;
}
export type SchemeHandler = (r: {
  url: string;
  method: string;
  headers: Record<string, string>;
}) => Promise<{ status: number; headers: Record<string, string>; body: Uint8Array }>;
export interface Rules {
  request(url: string, type: string): { action: 'allow' | 'cancel' } | { action: 'redirect'; url: string };
  navigate(url: string, from: Sender): boolean; // false stops the navigation
  open(url: string, from: Sender): 'print' | 'none'; // 'print' gives the page a print pop-up; the program opens all other windows
  popup(p: PrintPopup): void; // a page opened a print pop-up
  download(d: { url: string; name: string; mime: string }): SaveOptions | null;
  downloaded(end: 'completed' | 'interrupted' | 'cancelled', path: string | null): void;
}
export interface Shortcut {
  code: string;
  ctrl?: boolean;
  shift?: boolean;
  alt?: boolean;
  /** Runs only when the page has not prevented the key. Keys left to the browser always behave like this. */
  pageFirst?: boolean;
  run: ((w: PageWindow) => void) | 'browser';
}
export interface WindowOptions {
  url: string;
  title: string;
  width: number;
  height: number;
  minWidth?: number;
  minHeight?: number;
  opening?: string; // page shown until the first load
  pageScript?: string; // source text of (port: PagePort) => void; without it the page can't exchange messages
}
export interface Windows {
  open(o: WindowOptions): Promise<PageWindow>; // resolves when the page has loaded, or has crashed while loading
  all(): PageWindow[];
  focused(): PageWindow | null;
  onAllClosed(fn: () => void): Off;
}
export interface PageWindow {
  readonly gone: boolean;
  readonly dead: boolean; // the page has crashed and was not loaded again
  url(): string;
  load(url: string): Promise<void>;
  reload(): Promise<void>;
  show(): Promise<void>;
  close(): Promise<void>; // closes without asking the page, but lets it save first
  push(channel: string, value: unknown): void;
  /** As long as 'closeRequest' has a listener, the window stays open when the user closes it. */
  on(e: 'closeRequest' | 'closed' | 'focus' | 'loaded' | 'input' | 'crashed' | 'hung', fn: () => void): Off;
}
export interface Sender {
  window: PageWindow;
  url: string; // in its outer form
  mainFrame: boolean;
}
export interface Messages {
  call(channel: string, fn: (value: unknown, from: Sender) => Promise<unknown>): void;
  receive(channel: string, fn: (value: unknown, from: Sender) => void): void;
  load(channel: string, fn: (from: Sender) => string): void; // the page is blocked until it returns
}
export interface BoxOptions {
  type: 'info' | 'question' | 'warning' | 'error';
  title?: string;
  message: string;
  detail?: string;
  buttons: string[];
  defaultId?: number;
  cancelId?: number;
  rtl?: boolean;
}
export interface SaveOptions {
  title: string;
  defaultPath: string;
  filters: { name: string; extensions: string[] }[];
}
export interface Dialogs {
  box(parent: PageWindow | null, o: BoxOptions): Promise<number>;
  save(parent: PageWindow | null, o: SaveOptions): Promise<string | null>; // null: closed by the user; fails when no box opens
  progress(text: string): { say(text: string): void; end(): void }; // a small window without buttons
}
export interface Notices {
  strip(w: PageWindow, key: string, o: BoxOptions): Promise<number>;
  withdraw(key: string): void;
  notify(title: string, body: string): Promise<boolean>;
}
export interface Printer {
  name: string;
  displayName: string;
  isDefault: boolean;
}
export interface Picture {
  width: number;
  height: number;
  rgba: Uint8Array;
}
export interface HiddenDocument {
  run(script: string, ms: number): Promise<unknown>;
  capture(o: { top: number; height: number; dots: number }): Promise<Picture>;
  pdf(o: { widthIn: number; heightIn: number; marginIn: number }): Promise<Uint8Array>;
  close(): Promise<void>; // never rejects
}
export interface PrintPopup {
  run(script: string, ms: number): Promise<unknown>;
  dialog(): Promise<void>;
  destroy(): void;
}
export interface Printing {
  document(html: string, widthPx: number, ms: number): Promise<HiddenDocument>;
  dialog(html: string): Promise<boolean>;
  printers(): Promise<Printer[]>;
  /** 'no answer': the document may still be printed later. */
  print(
    d: HiddenDocument,
    printer: string,
    paperMm: { width: number; height: number; margin: number }, // the document is as wide as the paper without its margins
  ): Promise<{ end: 'done' | 'cancelled' | 'invalid device' | 'failed' | 'no answer'; text: string }>;
}
export interface KeyStore {
  available(): Promise<boolean>;
  encrypt(text: string): Promise<Uint8Array>;
  decrypt(b: Uint8Array): Promise<string>;
  backend(): Promise<string>;
}
export interface Outside {
  openAddress(url: string): Promise<void>;
  openFile(path: string): Promise<string>; // '' or the error text
}
export interface SystemEnd {
  hold(reason: string | null): void;
  on(e: 'asked' | 'ending', fn: () => void): Off;
}

export interface FakePlatform extends Platform {
  readonly instance: Instance; // what takeInstance would have given
  calls: { name: string; args: unknown[] }[]; // all calls, in order
  /** Used in order; when a list is empty, the answer is cancelId, null or 'done'. */
  answers: { box: (number | ((o: BoxOptions) => number))[]; save: (string | null)[]; print: string[] };
  printers: Printer[];
  keyStore: 'ok' | 'missing' | 'locked';
  emit(w: PageWindow, e: 'closeRequest' | 'closed' | 'focus' | 'loaded' | 'input' | 'crashed' | 'hung'): void;
  fromPage(w: PageWindow, channel: string, value: unknown, url?: string, mainFrame?: boolean): Promise<unknown>;
  pushed(w: PageWindow): { channel: string; value: unknown }[];
  second(): void;
  systemEnds(): void;
}
