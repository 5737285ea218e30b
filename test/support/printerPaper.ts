// Interprets the bytes that a receipt printer gets: lines of text, wrapped at the paper's edge, pictures, cuts and drawer pulses.
// A byte that belongs to no known command throws, because it would spoil the paper.

import type { MonoImage } from '../../src/core/printing/escPos/raster.ts';

export interface PaperLine {
  readonly text: string;
  readonly align: 'left' | 'center' | 'right';
  readonly bold: boolean;
  readonly tall: boolean;
}

export interface Paper {
  readonly lines: readonly PaperLine[];
  /** All pictures, joined one below the other; null when there are none. */
  readonly picture: MonoImage | null;
  /** All events in order: "text", "picture", "feed 3", "cut", "drawer". Repeated ones are listed once. */
  readonly events: readonly string[];
}

const ALIGNMENTS = ['left', 'center', 'right'] as const;

export function readPaper(bytes: Uint8Array, columns = 48): Paper {
  const lines: PaperLine[] = [];
  const bands: MonoImage[] = [];
  const events: string[] = [];
  let style: Omit<PaperLine, 'text'> = { align: 'left', bold: false, tall: false };
  let text = '';
  let at = 0;
  const next = () => {
    const byte = bytes[at];
    if (byte === undefined) throw new Error('The job ends inside a command.');
    at += 1;
    return byte;
  };
  const note = (event: string) => {
    if (events.at(-1) !== event) events.push(event);
  };
  const printLine = () => {
    note('text');
    for (let from = 0; from === 0 || from < text.length; from += columns) {
      lines.push({ ...style, text: text.slice(from, from + columns) });
    }
    text = '';
  };
  const commands: Record<string, () => void> = {
    '\x1b@': () => {
      style = { align: 'left', bold: false, tall: false };
    },
    '\x1c.': () => {},
    '\x1ba': () => {
      style = { ...style, align: ALIGNMENTS[next()] ?? 'left' };
    },
    '\x1bE': () => {
      style = { ...style, bold: next() === 1 };
    },
    '\x1d!': () => {
      style = { ...style, tall: next() === 1 };
    },
    '\x1bd': () => note(`feed ${next()}`),
    '\x1dV': () => note(next() === 1 ? 'cut' : 'full cut'),
    '\x1bp': () => note(`drawer ${next()} ${next()} ${next()}`),
    '\x1dv': () => {
      if (next() !== 0x30 || next() !== 0) throw new Error('An unknown kind of picture.');
      const bytesPerRow = next() + next() * 256;
      const height = next() + next() * 256;
      const data = bytes.subarray(at, at + bytesPerRow * height);
      if (data.length < bytesPerRow * height) throw new Error('The job ends inside a picture.');
      at += data.length;
      bands.push({ width: bytesPerRow * 8, height, bytesPerRow, data });
      note('picture');
    },
  };

  while (at < bytes.length) {
    const byte = next();
    if (byte === 0x0a) printLine();
    else if (byte >= 0x20 && byte <= 0x7e) text += String.fromCharCode(byte);
    else {
      const command = commands[String.fromCharCode(byte, next())];
      if (!command) throw new Error(`An unknown command at byte ${at - 2}.`);
      command();
    }
  }
  if (text !== '') printLine();
  return { lines, picture: joined(bands), events };
}

function joined(bands: readonly MonoImage[]): MonoImage | null {
  const [first] = bands;
  if (!first) return null;
  if (bands.some(({ width }) => width !== first.width)) throw new Error('The bands differ in width.');
  const height = bands.reduce((sum, band) => sum + band.height, 0);
  return { ...first, height, data: Buffer.concat(bands.map(({ data }) => data)) };
}

const DOTS_PER_CHARACTER = 12;
const DOTS_PER_LINE = 30;

/** A web page that shows the paper, with one pixel per dot. */
export function paperPage({ lines, picture }: Paper, dots: number): string {
  const rows = lines.map(({ text, align, bold, tall }) => {
    const escaped = text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
    const height = tall ? `height:${2 * DOTS_PER_LINE}px` : '';
    const stretch = tall ? 'display:inline-block;transform:scaleY(2);transform-origin:top' : '';
    return `<div style="text-align:${align};font-weight:${bold ? 700 : 400};${height}"><span style="${stretch}">${escaped || ' '}</span></div>`;
  });
  const image = picture ? `<img src="${bitmapUrl(picture)}" style="display:block">` : '';
  return `<!doctype html><meta charset="utf-8"><style>body{margin:0;width:${dots}px;white-space:pre;font:20px/${DOTS_PER_LINE}px
    "DejaVu Sans Mono",monospace}div{letter-spacing:calc(${DOTS_PER_CHARACTER}px - 1ch)}</style><body>${rows.join('')}${image}`;
}

/** A bitmap file with one bit a dot: its rows stand from the bottom up, each filled to four bytes. */
function bitmapUrl({ width, height, bytesPerRow, data }: MonoImage): string {
  const rowBytes = Math.ceil(bytesPerRow / 4) * 4;
  const head = Buffer.alloc(62);
  head.write('BM');
  head.writeUInt32LE(62 + rowBytes * height, 2);
  head.writeUInt32LE(62, 10);
  head.writeUInt32LE(40, 14);
  head.writeInt32LE(width, 18);
  head.writeInt32LE(height, 22);
  head.writeUInt16LE(1, 26);
  head.writeUInt16LE(1, 28);
  head.writeUInt32LE(0xffffff, 54); // bit 0 is white, bit 1 black
  const rows = Buffer.alloc(rowBytes * height);
  for (let y = 0; y < height; y += 1)
    rows.set(data.subarray(y * bytesPerRow, (y + 1) * bytesPerRow), (height - 1 - y) * rowBytes);
  return `data:image/bmp;base64,${Buffer.concat([head, rows]).toString('base64')}`;
}
