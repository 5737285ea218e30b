// The system's printers, and printing without a box, which the browser doesn't offer. On Linux the document is sent to the print
// service as a PDF; on Windows it is drawn as pictures, page by page.
//
// Takes: a runner for lpstat and lp, and the Windows calls, where there are any.

import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { within } from './browserProcess.ts';
import { isSystemError, type NativeCalls, type PaperMeasures, type PaperPlace } from './native/calls.ts';
import type { RunProgram } from './runProgram.ts';
import type { HiddenDocument, Picture, Printer, Printing } from './types.ts';

export interface PrintersDeps {
  readonly run: RunProgram;
  readonly native: Pick<NativeCalls, 'printers' | 'startPaperJob'> | null;
  readonly answerMs?: number;
}

export type Printers = Pick<Printing, 'printers' | 'print'>;
type PrintEnd = Awaited<ReturnType<Printing['print']>>;
type Paper = Parameters<Printing['print']>[2];

const LIST_MS = 5000;
const ANSWER_MS = 60_000; // callers print one job at a time, so a printer that hangs must not hold the next one for ever
const MM_PER_INCH = 25.4;
const PX_PER_INCH = 96;
const ENGLISH = { LC_ALL: 'C' }; // the answers are compared with English words
const SHARP_DOTS_PER_INCH = 300; // a finer picture is many times larger and looks the same
// Not the root's scroll height, which is never less than the window's: a short receipt would end in blank paper.
const SIZE_SCRIPT =
  '[innerWidth, Math.max(document.documentElement.offsetHeight, document.body ? document.body.scrollHeight : 0)]';
const SIZE_MS = 3000;
const ALMOST = 0.99; // a picture that nearly fills the printable width is drawn at full width, or barcode bars lose their edges
const TOO_LATE = 'Laying out the document took too long.';

export function createPrinters({ run, native, answerMs = ANSWER_MS }: PrintersDeps): Printers {
  const way = native ? windowsWay(native) : linuxWay(run);
  return Object.freeze<Printers>({
    printers: way.printers,
    print: (document, printer, paper) => {
      const end = performance.now() + answerMs;
      const ended = (as: PrintEnd['end']) => (error: Error) => ({ end: as, text: error.message });
      const leftMs = () => Math.max(0, Math.ceil(end - performance.now())); // rounded up: a program's time limit must be whole
      const job = way.print(document, printer, paper, leftMs).catch(ended('failed'));
      return within(answerMs, job).catch(ended('no answer'));
    },
  });
}

interface Way {
  printers(): Promise<Printer[]>;
  /** Once no time is left nothing may go to the printer any more: the caller has been told that it failed. */
  print(document: HiddenDocument, printer: string, paper: Paper, leftMs: () => number): Promise<PrintEnd>;
}

/** The paper size for `lp`. Without it the driver uses its default page and places the receipt somewhere in the middle. */
function mediaOf({ width, height }: Paper): string {
  const size = `${Math.round(width)}x${Math.round(height)}`;
  return size === '210x297' ? 'A4' : `Custom.${size}mm`;
}

function linuxWay(run: RunProgram): Way {
  return {
    printers: async () => {
      const ask = (option: string) => run('lpstat', [option], { ms: LIST_MS, env: ENGLISH });
      const [names, usual] = await Promise.all([ask('-e'), ask('-d')]);
      const standard = /: (\S+)\s*$/.exec(usual.out)?.[1];
      return names.out
        .split('\n')
        .map((line) => line.trim())
        .filter((name) => name !== '')
        .map((name) => ({ name, displayName: name, isDefault: name === standard }));
    },
    print: async (document, printer, paper, leftMs) => {
      const { width, height, margin } = paper;
      const inches = { widthIn: width / MM_PER_INCH, heightIn: height / MM_PER_INCH, marginIn: margin / MM_PER_INCH };
      const pdf = await document.pdf(inches);
      const folder = await mkdtemp(join(tmpdir(), 'print-'));
      try {
        const file = join(folder, 'document.pdf');
        await writeFile(file, pdf, { mode: 0o600 });
        const ms = leftMs();
        if (ms === 0) return { end: 'failed', text: TOO_LATE };
        const to = printer === '' ? [] : ['-d', printer];
        const { code, err } = await run('lp', [...to, '-o', `media=${mediaOf(paper)}`, file], { ms, env: ENGLISH });
        if (code === 0) return { end: 'done', text: '' };
        if (code === 'missing') return { end: 'failed', text: 'This computer has no print service (lp).' };
        if (code === 'stopped') return { end: 'no answer', text: 'The print service did not answer.' };
        return { end: /does not exist/.test(err) ? 'invalid device' : 'failed', text: err || `lp ended with ${code}` };
      } finally {
        await rm(folder, { recursive: true, force: true }); // the print service has its own copy by now
      }
    },
  };
}

const CANCELLED = [63, 1223]; // Windows errors: the job was deleted; the user closed a box of the printer's driver
const NO_SUCH_PRINTER = [1801, 1905];

function windowsWay(native: NonNullable<PrintersDeps['native']>): Way {
  return {
    printers: async () => native.printers(),
    print: async (document, printer, paper, leftMs) => {
      try {
        const job = await native.startPaperJob(printer, 'Print', paper, leftMs());
        try {
          const [widthPx, heightPx] = (await document.run(SIZE_SCRIPT, SIZE_MS)) as [number, number];
          const { place, pagePx } = placeOnPaper(job, paper, widthPx);
          const dots = Math.round(place.width * Math.min(1, SHARP_DOTS_PER_INCH / job.dotsPerInch));
          const height = Math.max(1, heightPx);
          for (let top = 0, last = false; !last; ) {
            last = height - top <= pagePx;
            const picture = await document.capture({ top, height: Math.min(pagePx, height - top), dots });
            const page = last ? picture : cutBetweenLines(picture);
            if (leftMs() === 0) throw new Error(TOO_LATE);
            await job.page(page, place);
            top += (page.height * widthPx) / dots;
          }
          await job.finish();
        } catch (error) {
          job.cancel();
          throw error;
        }
        return { end: 'done', text: '' };
      } catch (error) {
        const text = error instanceof Error ? error.message : String(error);
        if (leftMs() === 0) return { end: 'no answer', text };
        if (!isSystemError(error)) return { end: 'failed', text };
        if (CANCELLED.includes(error.code)) return { end: 'cancelled', text };
        return { end: NO_SUCH_PRINTER.includes(error.code) ? 'invalid device' : 'failed', text };
      }
    },
  };
}

/** Places the document in its true size inside the paper's margins. It is only made smaller when it would not fit. */
function placeOnPaper(
  { dots, edge, dotsPerInch, dotsPerInchDown }: PaperMeasures,
  { height, margin }: Paper,
  widthPx: number,
): { place: PaperPlace; pagePx: number } {
  const left = Math.max(0, Math.round((margin * dotsPerInch) / MM_PER_INCH) - edge.left);
  const top = Math.max(0, Math.round((margin * dotsPerInchDown) / MM_PER_INCH) - edge.top);
  const room = dots.width - left;
  const trueWidth = (widthPx * dotsPerInch) / PX_PER_INCH;
  const width = trueWidth > room * ALMOST ? room : Math.round(trueWidth);
  const roomDown = Math.min(dots.height - top, ((height - 2 * margin) * dotsPerInchDown) / MM_PER_INCH);
  return { place: { left, top, width }, pagePx: (roomDown * widthPx * dotsPerInch) / (width * dotsPerInchDown) };
}

const SEARCHED_SHARE = 0.25; // at most this part of a page stays empty: rather than waste more paper, a tall picture is cut

/** Ends a full page at its last white row, so that no line of text is cut in two. */
export function cutBetweenLines(picture: Picture): Picture {
  const { width, height, rgba } = picture;
  const rowBytes = width * 4;
  const isWhite = (row: number) => rgba.subarray(row * rowBytes, (row + 1) * rowBytes).every((value) => value > 250);
  for (let rows = height; rows > height * (1 - SEARCHED_SHARE); rows -= 1) {
    if (isWhite(rows - 1)) return { width, height: rows, rgba: rgba.subarray(0, rows * rowBytes) };
  }
  return picture;
}
