// The functions by which printing uses the desktop layer: they take the receipt out of a page's print window, lay out a document
// in a hidden window, and turn it into a page for a driver, a picture for a receipt printer or a PDF. Every failure has a reason,
// so that the queue can tell whether another attempt makes sense.

import type { Timers } from '../../contracts/clock.ts';
import { FailReason, type Printer } from '../../contracts/printing.ts';
import { type MonoImage, toMono, trimBottom } from '../../core/printing/escPos/raster.ts';
import { OWN_LETTERS, OWN_LETTERS_CSS, withOwnLetters } from '../../core/printing/faces.ts';
import type { Paper } from '../../core/printing/printerSettings.ts';
import { PrintError } from '../../core/printing/printVocabulary.ts';
import { pdfOptions } from '../../core/printing/receiptDocument.ts';
import { drawInStretches, type HiddenDocument, type Platform, type PrintPopup } from '../../platform/index.ts';
import { isRecord } from '../../rules/values.ts';
import { type AskedPrint, bringLetters, contentHeight, nextPrint } from './pageScripts/printWindow.ts';

export type SystemPrinting = Platform['printing'];

export const ADOPT_TIMEOUT_MS = 30_000; // a page asks 0.5 s after it has opened the window
export const LOAD_TIMEOUT_MS = 10_000;
/** How long to wait for the server of a logo that isn't stored here; after that, the receipt is printed without the logo. */
const WEB_PICTURES_MS = 4_000;
const LONGEST_PX = 300_000; // a whole roll of 80 m; a longer document is not a receipt
const MEASURE_MS = 10_000;
const LETTERS_MS = 3_000;
const EMPTY_PX = 1_100; // for an empty document
// How much is drawn at once, some 90 cm of paper: a thousand lines at once would take a gigabyte of memory.
const STRETCH_WIDTHS = 12;

const MM_PER_INCH = 25.4;
const PX_PER_INCH = 96;
const WIDTH_MM: Readonly<Record<Paper, number>> = { '80mm': 80, '58mm': 58, A4: 210 };
// 72, 48 and 190 mm in whole pixels, so that all dots have the same width.
const ROOM_PX = { '80mm': 272, '58mm': 181, A4: 718 } as const;
const WEB_PICTURE = / src="app-img:[^"]*"/gi; // as print documents write it

export const paperWidthPx = (paper: Paper) => Math.round((WIDTH_MM[paper] * PX_PER_INCH) / MM_PER_INCH);

/**
 * The width that a receipt printer's head reaches, or that the margins leave. Laid out for the whole paper, a receipt
 * would be printed a tenth too small.
 */
export const roomWidthPx = (paper: Paper) => ROOM_PX[paper];

/** Title and markup of the window once its page prints; null when the page never prints or is gone. */
export async function adoptWebPrintWindow(popup: PrintPopup, ms = ADOPT_TIMEOUT_MS): Promise<AskedPrint | null> {
  const asked = await popup.run(`(${nextPrint})()`, ms).catch(() => null);
  return isRecord(asked) ? { title: String(asked.title ?? ''), html: String(asked.html ?? '') } : null;
}

/** Opens the system's print box for the page's own window. Never fails, because the page may be gone. */
export async function dialogPrint(popup: PrintPopup): Promise<void> {
  const letters = [JSON.stringify(OWN_LETTERS), JSON.stringify(OWN_LETTERS_CSS), withOwnLetters].join();
  await popup.run(`(${bringLetters})(${letters})`, LETTERS_MS).catch(() => {}); // without them, it prints in other fonts
  await popup.dialog().catch(() => {});
}

/** `width` in pixels. The caller closes the document. */
export async function openHiddenDocument(
  printing: Pick<SystemPrinting, 'document'>,
  html: string,
  width: number,
  timers: Timers,
): Promise<HiddenDocument> {
  const plain = html.replace(WEB_PICTURE, '');
  if (plain !== html) {
    const whole = await printing.document(html, width, WEB_PICTURES_MS).catch(() => null);
    if (whole) return whole;
  }
  const opening = printing.document(plain, width, LOAD_TIMEOUT_MS);
  try {
    return await within(LOAD_TIMEOUT_MS, 'the print document', opening, timers);
  } catch (error) {
    opening.then((late) => late.close()).catch(() => {}); // it may never have opened
    throw error instanceof PrintError ? error : new PrintError(FailReason.IoError, String(error));
  }
}

async function within<T>(ms: number, what: string, operation: Promise<T>, timers: Timers): Promise<T> {
  const late = Promise.withResolvers<never>();
  const timer = timers.setTimeout(() => late.reject(new PrintError(FailReason.Timeout, `${what} timed out`)), ms);
  try {
    return await Promise.race([operation, late.promise]);
  } finally {
    timers.clearTimeout(timer);
  }
}

/** Never fails: the list is empty when the system gives none. */
export async function listPrinters(printing: Pick<SystemPrinting, 'printers'>): Promise<Printer[]> {
  const printers = await printing.printers().catch(() => []);
  return printers.filter(({ name }) => name !== '');
}

/** Why a print on this printer would fail; an empty name is the system's default printer. */
export function printerCheck(printers: readonly Printer[], deviceName: string): FailReason | null {
  if (printers.length === 0) return FailReason.NoPrinter;
  return deviceName === '' || printers.some(({ name }) => name === deviceName) ? null : FailReason.PrinterNotFound;
}

/** Settles when the system has accepted the job. */
export async function silentPrint(
  printing: Pick<SystemPrinting, 'print'>,
  document: HiddenDocument,
  deviceName: string,
  paper: Paper,
): Promise<void> {
  const { widthIn, heightIn, marginIn } = pdfOptions(paper, await measureHeight(document));
  const sheetMm = { width: widthIn * MM_PER_INCH, height: heightIn * MM_PER_INCH, margin: marginIn * MM_PER_INCH };
  const { end, text } = await printing.print(document, deviceName, sheetMm);
  if (end === 'cancelled') throw new PrintError(FailReason.Cancelled, text || undefined);
  if (end === 'invalid device') throw new PrintError(FailReason.PrinterNotFound, text || undefined);
  if (end === 'failed') throw new PrintError(FailReason.IoError, text || 'print failed');
  // Final, because the driver may have opened a box of its own and print later.
  if (end === 'no answer') throw new PrintError(FailReason.Timeout, text, { final: true });
}

/** Throws instead of guessing: a receipt without its end would count as printed. */
async function measureHeight(document: HiddenDocument): Promise<number> {
  const height = await document.run(`(${contentHeight})()`, MEASURE_MS).catch((error: unknown) => {
    throw new PrintError(FailReason.Timeout, `the receipt was not measured: ${error}`);
  });
  if (typeof height !== 'number' || height <= 0) return EMPTY_PX;
  if (height > LONGEST_PX) throw new PrintError(FailReason.IoError, `${height} px are longer than a roll`);
  return height;
}

export interface Drawing {
  /** The document's width. */
  readonly widthPx: number;
  readonly dots: number;
  /** Called after each part; false stops the drawing. */
  readonly goOn?: () => boolean;
}

/** The document as a receipt printer needs it, without the white space below the last line. */
export async function captureMono(document: HiddenDocument, { widthPx, dots, goOn }: Drawing): Promise<MonoImage> {
  const step = widthPx * STRETCH_WIDTHS; // in whole rows of dots
  const image = await drawInStretches(await measureHeight(document), step, async (top, part) => {
    const { rgba, width, height } = await document.capture({ top, height: part, dots });
    if (goOn?.() === false) throw new PrintError(FailReason.Timeout, 'too late to go on');
    return toMono(rgba, width, height, { order: 'rgba' });
  });
  return trimBottom(image);
}

export const toPdf = async (document: HiddenDocument, paper: Paper): Promise<Uint8Array> =>
  document.pdf(pdfOptions(paper, await measureHeight(document)));
