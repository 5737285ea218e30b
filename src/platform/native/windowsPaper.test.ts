import { expect, test } from 'vitest';
import { createPrinters } from '../printers.ts';
import type { HiddenDocument } from '../types.ts';
import type { Koffi } from './libraries.ts';
import { createPaperSteps } from './windowsPaper.ts';

const MM_PER_INCH = 25.4;
const ONE_DOT_MM = 0.15;
const PX_PER_MM = 96 / MM_PER_INCH;
/** The numbers by which GetDeviceCaps is asked for each measure. */
const CAPS = { width: 8, height: 10, across: 88, down: 90, left: 112, top: 113 };
type Measures = Record<keyof typeof CAPS, number>;

/** Fakes the Windows calls of a driver with these measures, and records each picture drawn on its paper. */
function openDriver(measures: Measures) {
  const paper: { left: number; top: number; width: number; height: number; rows: Buffer; pictureWidth: number }[] = [];
  const calls: Record<string, (...args: number[]) => number> = {
    DocumentPropertiesW: () => 220,
    GetDeviceCaps: (_device, asked) => {
      const [name] = Object.entries(CAPS).find(([, index]) => index === asked) ?? [];
      return name ? measures[name as keyof Measures] : 0;
    },
    StretchDIBits: (...args: unknown[]) => {
      const [, left, top, width, height, , , pictureWidth, , rows] = args as [
        never,
        number,
        number,
        number,
        number,
        never,
        never,
        number,
        never,
        Buffer,
      ];
      return paper.push({ left, top, width, height, rows, pictureWidth });
    },
  };
  const func = (name: string) => calls[name] ?? (() => 1);
  const koffi = { load: () => ({ func }), pointer: () => null, out: () => null, struct: () => null, sizeof: () => 0 };
  return { paper, koffi: koffi as unknown as Koffi };
}

/** A document of this width with a black square of 10 mm in its left corner. */
const square = (widthPx: number): HiddenDocument => ({
  run: async () => [widthPx, 20 * PX_PER_MM],
  capture: async ({ height, dots }) => {
    const scale = dots / widthPx;
    const side = Math.round(10 * PX_PER_MM * scale);
    const rows = Math.round(height * scale);
    const rgba = new Uint8Array(dots * rows * 4).fill(255);
    for (let y = 0; y < side; y += 1) rgba.fill(0, y * dots * 4, (y * dots + side) * 4);
    return { width: dots, height: rows, rgba };
  },
  pdf: async () => new Uint8Array(),
  close: async () => {},
});

const NARROW = { widthPx: 181, paperMm: { width: 58, height: 100, margin: 0 } };
const WIDE = { widthPx: 272, paperMm: { width: 80, height: 100, margin: 0 } };
const SHEET = { widthPx: 718, paperMm: { width: 210, height: 297, margin: 10 } };
const ROLL = { height: 1600, left: 0, top: 0, across: 203, down: 203 };

test.each<[string, typeof SHEET, Measures, number]>([
  ['58 mm at 203 dots', NARROW, { ...ROLL, width: 384 }, 0],
  ['80 mm at 203 dots', WIDE, { ...ROLL, width: 576 }, 0],
  ['80 mm at 180 dots', WIDE, { ...ROLL, width: 512, across: 180, down: 180 }, 0],
  ['80 mm at 360 × 180 dots', WIDE, { ...ROLL, width: 1020, across: 360, down: 180 }, 0],
  ['80 mm whose driver tells the edges', WIDE, { ...ROLL, width: 576, left: 32 }, 4],
  ['A4 from a laser', SHEET, { width: 4760, height: 6814, left: 100, top: 100, across: 600, down: 600 }, 10],
  ['A4 from an inkjet', SHEET, { width: 2880, height: 4060, left: 48, top: 42, across: 360, down: 360 }, 10],
])('10 mm are printed 10 mm long and high on %s, inside its margins', async (_, { widthPx, paperMm }, measures, edgeMm) => {
  const { paper, koffi } = openDriver(measures);
  const steps = createPaperSteps(koffi);
  const startPaperJob = async (...job: Parameters<typeof steps.open>) => ({
    ...steps.open(...job),
    page: async (...page: Parameters<typeof steps.page>) => steps.page(...page),
    finish: async () => steps.finish(),
    cancel: steps.cancel,
  });
  const run = () => Promise.reject(new Error('not on Windows'));
  const { end } = await createPrinters({ run, native: { printers: () => [], startPaperJob } }).print(
    square(widthPx),
    'Counter',
    paperMm,
  );
  expect([end, paper.length]).toEqual(['done', 1]);

  const { left, top, width, height, rows, pictureWidth } = paper[0]!;
  const rowBytes = Math.ceil((pictureWidth * 3) / 4) * 4;
  const isBlack = (at: number) => rows[at] === 0;
  const pictureHeight = rows.length / rowBytes;
  const across = Array.from({ length: pictureWidth }, (_, x) => rows.length - rowBytes + x * 3).filter(isBlack).length; // the last row is the top one
  const down = Array.from({ length: pictureHeight }, (_, y) => y * rowBytes).filter(isBlack).length;
  const mm = (dots: number, perInch: number) => (dots / perInch) * MM_PER_INCH;
  const found = {
    across: mm((across * width) / pictureWidth, measures.across),
    down: mm((down * height) / pictureHeight, measures.down),
    left: mm(left + measures.left, measures.across),
    top: mm(top + measures.top, measures.down),
  };
  const wanted = { across: 10, down: 10, left: edgeMm, top: paperMm.margin };
  for (const [side, length] of Object.entries(wanted)) {
    expect(Math.abs(found[side as keyof typeof found] - length), side).toBeLessThan(ONE_DOT_MM);
  }
});
