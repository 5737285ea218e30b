// What we ask of Windows itself, since no program and no browser can do it for us. One interface with one implementation,
// so that everything above it runs, and is tested, on any system.

import type { Picture, Printer, SaveOptions } from '../types.ts';

export interface NativeCalls {
  /** For this Windows user on this computer only. */
  protect(plain: Uint8Array): Uint8Array;
  unprotect(sealed: Uint8Array): Uint8Array;
  /** The system's own Save box; null when it was closed. */
  savePath(o: SaveOptions): Promise<string | null>;
  printers(): Printer[];
  /**
   * An empty name means the default printer. Rejects with a `SystemError`, as the job does, and is over after `ms`, however long the driver
   * would wait.
   */
  startPaperJob(printer: string, title: string, paperMm: { width: number; height: number }, ms?: number): Promise<PaperJob>;
  /** Fails when Windows shows it to nobody: `appId` must be what the installer's shortcut carries. */
  toast(appId: string, title: string, body: string): void;
  /** Opens an address or a file as a double click would. */
  open(target: string): void;
  watchSessionEnd(e: { asked(): void; ending(): void }): SessionEndWatch;
  /** Others can see by it that this program runs. Windows lets go of the name when the program ends, however that happens. */
  holdName(name: string): void;
  /** Any program may bring a window to the front, until the user does something else. */
  letOthersInFront(): void;
  /** Windows' own message box; settles when it is closed. */
  tell(title: string, message: string): Promise<void>;
}

/** In the printer's own dots, which some printers have twice as many of across as down. */
export interface PaperMeasures {
  /** The printable area of one page. */
  readonly dots: { readonly width: number; readonly height: number };
  /** What it leaves of the paper before it begins. */
  readonly edge: { readonly left: number; readonly top: number };
  readonly dotsPerInch: number;
  readonly dotsPerInchDown: number;
}

/** In the printable area. */
export interface PaperPlace {
  readonly left: number;
  readonly top: number;
  readonly width: number;
}

export interface PaperJob extends PaperMeasures {
  /** A page of its own for the picture; without a place it goes over the printable width. */
  page(picture: Picture, place?: PaperPlace): Promise<void>;
  /** Hands the pages over; until then nothing is printed. */
  finish(): Promise<void>;
  /** After a failure; never fails itself. */
  cancel(): void;
}

export interface SessionEndWatch {
  /** A text holds a shutdown and is what Windows shows as the reason; said beforehand, since Windows wants its answer at once. */
  hold(reason: string | null): void;
  stop(): void;
}

export interface SystemError extends Error {
  /** The number that Windows gives. */
  readonly code: number;
}

export const isSystemError = (error: unknown): error is SystemError =>
  error instanceof Error && 'code' in error && typeof error.code === 'number';
