import { expect, test } from 'vitest';
import { readPaper } from '../../../../test/support/printerPaper.ts';
import { drawerKick, drawerKickJob, feedLines, textSize } from '../../../rules/printing/escPosCommands.ts';
import { encodeText, lineLR, linesLR } from '../../../rules/printing/escPosLines.ts';
import { receiptRasterJob, toMono, trimBottom } from './raster.ts';
import { textSlip } from './textSlip.ts';

const hex = (bytes: Uint8Array) => Buffer.from(bytes).toString('hex');
const ascii = (text: unknown) => Buffer.from(encodeText(text)).toString('latin1');

test.each([
  ['₹ 1,250.00', 'Rs. 1,250.00'],
  ['café', 'caf?'],
  ['தமிழ்', '?????'],
  ['🍛 thali', '? thali'],
  ['\u200f\u202bشاي\u202c\u2069', '???'],
  ['rice\x1b@\tlarge\r\nbag\x7f', 'rice@large\nbag'],
  ['“5\u20136\u00a0kg…”', '"5-6 kg..."'],
  [12.5, '12.5'],
  [null, ''],
])('%j reaches the printer as %j', (text, printed) => {
  expect(ascii(text)).toBe(printed);
});

test('a line has its name at the left margin and its amount at the right, and never cuts the amount', () => {
  expect(lineLR('Cash', '100.00', 32)).toBe(`Cash${' '.repeat(22)}100.00`);
  expect(lineLR('A very long payment name', '1,00,000.00', 20)).toBe('A very l 1,00,000.00');
  expect(lineLR('Cash', '1,00,000.00', 8)).toBe(' 1,00,000.00');
});

test.each([
  [
    'a long name folds at a blank',
    'Sri Annapoorna Speciality Coffee (Filter)',
    ['Sri Annapoorna Speciality Coffee', '(Filter)                  100.00'],
  ],
  [
    'a name that fits a line but not beside the amount stands above it',
    'Paid by the customer next month',
    ['Paid by the customer next month', '                          100.00'],
  ],
  ['a single long word is cut', 'x'.repeat(50), ['x'.repeat(32), `${'x'.repeat(18)}        100.00`]],
  [
    'a blank at the very start is no place to fold',
    ` ${'x'.repeat(40)}`,
    [` ${'x'.repeat(31)}`, `${'x'.repeat(9)}${' '.repeat(17)}100.00`],
  ],
])('%s', (_what, name, lines) => {
  expect(linesLR(name, '100.00', 32)).toEqual(lines);
});

test('the commands for the drawer, the text size and the feed have the bytes that printers expect', () => {
  expect(hex(drawerKickJob())).toBe('1b401b700019fa');
  expect(hex(drawerKick(1, 1000, Number.NaN))).toBe('1b7001ff00');
  expect([hex(textSize(1, 2)), hex(textSize(9, 0)), hex(feedLines(2.9))]).toEqual(['1d2101', '1d2170', '1b6402']);
});

test('a text slip prints every kind of row', () => {
  const slip = textSlip(32)
    .center('SHIFT REPORT', { bold: true, big: true })
    .rule()
    .lr('Customer account', '1,250.00', { bold: true })
    .line('x'.repeat(200))
    .end({ endLines: 2, kick: true });
  const { lines, events } = readPaper(slip, 32);
  expect(lines.slice(0, 3)).toEqual([
    { text: 'SHIFT REPORT', align: 'center', bold: true, tall: true },
    { text: '-'.repeat(32), align: 'left', bold: false, tall: false },
    { text: 'Customer account        1,250.00', align: 'left', bold: true, tall: false },
  ]);
  expect(lines.slice(3).map(({ text }) => text)).toEqual(Array(4).fill('x'.repeat(32)));
  expect(events).toEqual(['text', 'feed 5', 'cut', 'drawer 0 25 250']);
});

test('a pixel prints when it is dark on white paper', () => {
  const pixels = [
    [0, 0, 0, 0], // clear
    [0, 0, 0, 100], // shade 155
    [0, 0, 0, 95], // exactly the threshold
    [255, 0, 0, 255], // blue, the darkest colour
    [0, 0, 255, 255], // red
    [0, 255, 0, 255], // green, the lightest: 149.7
    [159, 159, 159, 255],
    [160, 160, 160, 255],
    [0, 0, 0, 255],
    [255, 255, 255, 255],
  ];
  const bgra = toMono(Uint8Array.from(pixels.flat()), 10, 1);
  expect([bgra.bytesPerRow, hex(bgra.data)]).toEqual([2, '5e80']);
  const cyanish = Uint8Array.of(90, 200, 255, 255); // 204 as bgra, 173 as rgba
  const isBlack = (order: 'bgra' | 'rgba') => toMono(cyanish, 1, 1, { order, threshold: 190 }).data[0] === 0x80;
  expect([isBlack('bgra'), isBlack('rgba')]).toEqual([false, true]);
  expect(() => toMono(new Uint8Array(39), 10, 1)).toThrow(new RangeError('pixel buffer too small'));
});

/** How many of 16 by 16 dots are black. */
function blackShare(colour: readonly number[]): number {
  const { data } = toMono(
    Uint8Array.from(
      Array(256)
        .fill([...colour, 255])
        .flat(),
    ),
    16,
    16,
    { order: 'rgba' },
  );
  return [...data].reduce((sum, byte) => sum + byte.toString(2).replaceAll('0', '').length, 0) / 256;
}

test.each([
  ['orange', [255, 165, 0], 0.6, 0.9],
  ['sky blue', [135, 206, 235], 0.5, 0.8],
  ['yellow', [255, 230, 0], 0.2, 0.5],
  ['a red that was black before', [230, 57, 70], 1, 1],
  ['a light grey', [200, 200, 200], 0, 0],
])('a logo in %s prints as dark as its colour', (_colour, light, least, most) => {
  const share = blackShare(light);
  expect(share).toBeGreaterThanOrEqual(least);
  expect(share).toBeLessThanOrEqual(most);
});

test.each([
  ['what is taken off', [136, 0, 0]],
  ['what is given back', [0, 68, 51]],
  ['a heading', [102, 51, 0]],
])('the edge of a coloured letter is printed in full black or not at all: %s', (_what, ink) => {
  const edges = Array.from({ length: 101 }, (_, part) => ink.map((light) => 255 - ((255 - light) * part) / 100));
  expect(edges.map(blackShare).filter((share) => share !== 0 && share !== 1)).toEqual([]);
});

test('a receipt picture is sent in bands of 128 rows, without the blank paper below it', () => {
  const drawn = new Uint8Array(576 * 400 * 4).fill(255);
  drawn.fill(0, (299 * 576 + 575) * 4, (299 * 576 + 575) * 4 + 3); // the last dot of row 300
  const image = trimBottom(toMono(drawn, 576, 400));
  const job = receiptRasterJob(image, { endLines: 9 });
  const heads = Buffer.from(job)
    .toString('hex')
    .match(/1d763000......../g);
  expect(heads).toEqual(['1d76300048008000', '1d76300048008000', '1d76300048002c00']);
  const { picture, events } = readPaper(job);
  expect(events).toEqual(['picture', 'feed 8', 'cut']);
  expect([picture?.height, picture?.data.at(-1)]).toEqual([300, 1]);
  expect(readPaper(receiptRasterJob(image, { endLines: -2, cut: false, kick: true })).events).toEqual([
    'picture',
    'feed 3',
    'drawer 0 25 250',
  ]);
  expect(trimBottom(toMono(new Uint8Array(4 * 8 * 5), 8, 5)).height).toBe(1);
  expect(trimBottom(toMono(new Uint8Array(), 8, 0)).height).toBe(0);
});
