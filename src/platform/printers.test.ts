import { expect, test, vi } from 'vitest';
import type { PaperJob } from './native/calls.ts';
import { systemError } from './native/libraries.ts';
import { createPrinters, cutBetweenLines } from './printers.ts';
import { type ProgramEnd, type RunProgram, runProgram } from './runProgram.ts';
import type { HiddenDocument, Picture } from './types.ts';

const PAPER = { width: 80, height: 200, margin: 0 };

/** A document whose text stands in black rows of 10 px with white rows of 2 px between them. */
function striped(height: number): HiddenDocument {
  return {
    run: async () => [80 * (96 / 25.4), height],
    pdf: async () => new TextEncoder().encode('%PDF'),
    close: async () => {},
    capture: async ({ top, height: part, dots }): Promise<Picture> => {
      const scale = dots / (80 * (96 / 25.4));
      const rows = Math.round(part * scale);
      const rgba = new Uint8Array(dots * rows * 4).fill(255);
      for (let y = 0; y < rows; y += 1) {
        if ((top + y / scale) % 12 < 10) rgba.fill(0, y * dots * 4, (y + 1) * dots * 4);
      }
      return { width: dots, height: rows, rgba };
    },
  };
}

const answering = (answers: Record<string, Partial<ProgramEnd>>) => {
  const asked: string[][] = [];
  const run: RunProgram = async (program, args) => {
    asked.push([program, ...args]);
    return { code: 0, out: '', err: '', ...answers[`${program} ${args[0]}`] };
  };
  return { asked, run };
};

test('the list has the printers’ names and the default one, and is empty without a print service', async () => {
  const names = { out: 'counter\nkitchen-2\n' };
  const usual = answering({ 'lpstat -e': names, 'lpstat -d': { out: 'system default destination: kitchen-2\n' } });
  expect(await createPrinters({ run: usual.run, native: null }).printers()).toEqual([
    { name: 'counter', displayName: 'counter', isDefault: false },
    { name: 'kitchen-2', displayName: 'kitchen-2', isDefault: true },
  ]);
  const none = answering({ 'lpstat -e': names, 'lpstat -d': { out: 'no system default destination\n' } });
  expect((await createPrinters({ run: none.run, native: null }).printers()).some((p) => p.isDefault)).toBe(false);
  const missing = answering({ 'lpstat -e': { code: 'missing' }, 'lpstat -d': { code: 'missing' } });
  expect(await createPrinters({ run: missing.run, native: null }).printers()).toEqual([]);
});

test.each<[string, Partial<ProgramEnd>, string]>([
  ['counter', {}, 'done'],
  ['gone', { code: 1, err: 'lp: Error - The printer or class does not exist.' }, 'invalid device'],
  ['paused', { code: 1, err: 'lp: Destination "paused" is not accepting jobs.' }, 'failed'],
  ['counter', { code: 'missing' }, 'failed'],
  ['counter', { code: 'stopped' }, 'no answer'],
])('printing on "%s" when lp ends with %o: %s', async (printer, answer, end) => {
  const { run, asked } = answering({ 'lp -d': answer });
  expect((await createPrinters({ run, native: null }).print(striped(100), printer, PAPER)).end).toBe(end);
  expect(asked[0]?.slice(0, 5)).toEqual(['lp', '-d', printer, '-o', 'media=Custom.80x200mm']);
});

test('a print without a printer’s name goes to the default printer', async () => {
  const { run, asked } = answering({});
  await createPrinters({ run, native: null }).print(striped(100), '', { width: 210.007, height: 297.002, margin: 10 });
  expect(asked[0]?.slice(0, -1)).toEqual(['lp', '-o', 'media=A4']);
});

test('a receipt is printed also when the computer clock is changed meanwhile', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const pdf = async () => {
    vi.setSystemTime(Date.now() + 3_600_000);
    return new Uint8Array();
  };
  const run: RunProgram = (_program, _args, options) => runProgram(process.execPath, ['--version'], options);
  const printed = createPrinters({ run, native: null }).print({ ...striped(100), pdf }, 'x', PAPER);
  expect((await printed.finally(vi.useRealTimers)).end).toBe('done');
});

test('on Windows a long document is printed on several pages, without losing anything or cutting a line', async () => {
  const pages: Picture[] = [];
  const ends: string[] = [];
  const job: PaperJob = {
    dots: { width: 576, height: 1000 },
    edge: { left: 0, top: 0 },
    dotsPerInch: 203,
    dotsPerInchDown: 203,
    page: async (picture) => void pages.push(picture),
    finish: async () => void ends.push('finished'),
    cancel: () => void ends.push('cancelled'),
  };
  const native = { printers: () => [], startPaperJob: async () => job };
  const { run } = answering({});
  const heightPx = 1200; // 100 lines, 2286 dots
  expect(await createPrinters({ run, native }).print(striped(heightPx), 'x', PAPER)).toEqual({ end: 'done', text: '' });
  expect(ends).toEqual(['finished']);
  expect(pages.map((p) => p.height <= 1000)).toEqual([true, true, true]);
  expect(pages.reduce((sum, p) => sum + p.height, 0)).toBeCloseTo((heightPx * 576) / (80 * (96 / 25.4)), -1);
  for (const page of pages.slice(0, -1)) expect(page.rgba.at(-4)).toBe(255);

  const refuse = (code: number) => ({ ...native, startPaperJob: () => Promise.reject(systemError('StartDocW', code)) });
  const ask = (code: number) => createPrinters({ run, native: refuse(code) }).print(striped(10), 'x', PAPER);
  expect([(await ask(1801)).end, (await ask(1223)).end, (await ask(5)).end]).toEqual(['invalid device', 'cancelled', 'failed']);
});

test('a page without a white row is printed whole', () => {
  const black = { width: 2, height: 8, rgba: new Uint8Array(64) };
  expect(cutBetweenLines(black)).toBe(black);
});
