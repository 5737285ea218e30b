// Everything that we ask of Windows itself, because neither the browser nor another program can do it. It is an interface with
// one implementation, so that the code above it runs, and is tested, on any system.

import type { Picture, Printer, SaveOptions } from '../types.ts';

export interface NativeCalls {
  /** The result can only be decrypted by this Windows user on this computer. */
  protect(plain: Uint8Array): Uint8Array;
  unprotect(sealed: Uint8Array): Uint8Array;
  /** Shows the system's Save box; null when the user closed it. */
  savePath(o: SaveOptions): Promise<string | null>;
  printers(): Printer[];
  /**
   * An empty printer name means the default printer. When Windows refuses, the call and the job's methods reject with a
   * `SystemError`. After `ms` they reject in any case, however long the driver would wait.
   */
  startPaperJob(printer: string, title: string, paperMm: { width: number; height: number }, ms?: number): Promise<PaperJob>;
  /** Throws when Windows would not show the notification: `appId` must be the id in the installer's shortcut. */
  toast(appId: string, title: string, body: string): void;
  /** Opens an address or a file as a double click would. */
  open(target: string): void;
  watchSessionEnd(e: { asked(): void; ending(): void }): SessionEndWatch;
  /**
   * Creates a system-wide name by which others can see that this program runs. Windows releases it when the program ends, for
   * whatever reason.
   */
  holdName(name: string): void;
  /** Any program may bring a window to the front, until the user does something else. */
  letOthersInFront(): void;
  /** Windows' own message box; settles when it is closed. */
  tell(title: string, message: string): Promise<void>;
}

/** Counted in the printer's own dots; some printers have twice as many per inch across as down. */
export interface PaperMeasures {
  /** The printable area of one page. */
  readonly dots: { readonly width: number; readonly height: number };
  /** The margin between the paper's edge and the printable area. */
  readonly edge: { readonly left: number; readonly top: number };
  readonly dotsPerInch: number;
  readonly dotsPerInchDown: number;
}

/** A position in the printable area. */
export interface PaperPlace {
  readonly left: number;
  readonly top: number;
  readonly width: number;
}

export interface PaperJob extends PaperMeasures {
  /** Prints the picture on a page of its own; without a place it fills the printable width. */
  page(picture: Picture, place?: PaperPlace): Promise<void>;
  /** Passes the pages to the printer; until then nothing is printed. */
  finish(): Promise<void>;
  /** Discards the job after a failure; never fails itself. */
  cancel(): void;
}

export interface SessionEndWatch {
  /**
   * A reason delays the shutdown, and Windows shows it to the user; null delays nothing. Set it beforehand, because Windows wants
   * its answer at once.
   */
  hold(reason: string | null): void;
  stop(): void;
}

export interface SystemError extends Error {
  /** The Windows error number. */
  readonly code: number;
}

export const isSystemError = (error: unknown): error is SystemError =>
  error instanceof Error && 'code' in error && typeof error.code === 'number';
