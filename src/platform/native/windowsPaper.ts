// Silent printing on Windows: the document arrives as pictures in the printer's own resolution. They are drawn page by page
// through the system's print interface, without any box, on paper as long as the receipt.

import type { Picture } from '../types.ts';
import type { PaperMeasures, PaperPlace } from './calls.ts';
import { createCaller, type Koffi } from './libraries.ts';
import type { PaperSteps } from './paperProcess.ts';

const DEVICE = { printableWidth: 8, printableHeight: 10, dotsPerInch: 88, dotsPerInchDown: 90, left: 112, top: 113 };
const MODE_OUT = 2; // DM_OUT_BUFFER
const MODE_IN = 8; // DM_IN_BUFFER
// Byte offsets in the printer's settings record (DEVMODEW).
const SETTINGS = { fields: 72, orientation: 76, paper: 78, length: 80, width: 82 };
const SETTING_BITS = 0x1 | 0x2 | 0x4 | 0x8; // marks these as set: orientation, paper, length, width
const PORTRAIT = 1;
const OWN_PAPER = 256; // DMPAPER_USER: the length and width in the record count
const MAX_TENTHS_MM = 32_767; // the record holds it in 16 bits
const SOURCE_COPY = 0x00cc0020;

export function createPaperSteps(koffi: Koffi): PaperSteps {
  const call = createCaller(koffi);
  const pointer = koffi.pointer('void');
  const text = 'const char16_t *';
  const isNegative = (answer: unknown) => Number(answer) < 0;
  const isNotPositive = (answer: unknown) => Number(answer) <= 0;

  const spooler = koffi.load('winspool.drv');
  const openPrinter = spooler.func('OpenPrinterW', 'int32_t', [text, koffi.out(koffi.pointer(pointer)), pointer]);
  const closePrinter = spooler.func('ClosePrinter', 'int32_t', [pointer]);
  const settingsOf = spooler.func('DocumentPropertiesW', 'int32_t', [pointer, pointer, text, pointer, pointer, 'uint32_t']);

  const drawing = koffi.load('gdi32.dll');
  const DocInfo = koffi.struct({ size: 'int32_t', name: text, output: text, dataType: text, kind: 'uint32_t' });
  const createDevice = drawing.func('CreateDCW', pointer, [text, text, text, pointer]);
  const deleteDevice = drawing.func('DeleteDC', 'int32_t', [pointer]);
  const deviceCaps = drawing.func('GetDeviceCaps', 'int32_t', [pointer, 'int32_t']);
  const startDoc = drawing.func('StartDocW', 'int32_t', [pointer, koffi.pointer(DocInfo)]);
  const startPage = drawing.func('StartPage', 'int32_t', [pointer]);
  const endPage = drawing.func('EndPage', 'int32_t', [pointer]);
  const endDoc = drawing.func('EndDoc', 'int32_t', [pointer]);
  const abortDoc = drawing.func('AbortDoc', 'int32_t', [pointer]);
  const int = 'int32_t';
  const drawPicture = drawing.func('StretchDIBits', int, [
    ...[pointer, int, int, int, int, int, int, int, int],
    ...[pointer, pointer, 'uint32_t', 'uint32_t'],
  ]);

  /** The printer's own settings with our paper size; the driver corrects values that the printer doesn't support. */
  function settingsFor(name: string, paperMm: { width: number; height: number }): Buffer {
    const handle: [unknown] = [null];
    call.now('OpenPrinterW', openPrinter, [name, handle, null]);
    try {
      const ask = (output: Buffer | null, input: Buffer | null, mode: number) =>
        call.now('DocumentPropertiesW', settingsOf, [null, handle[0], name, output, input, mode], isNegative);
      const settings = Buffer.alloc(Number(ask(null, null, 0)));
      ask(settings, null, MODE_OUT);
      const tenths = (mm: number) => Math.min(Math.round(mm * 10), MAX_TENTHS_MM);
      settings.writeUInt32LE(settings.readUInt32LE(SETTINGS.fields) | SETTING_BITS, SETTINGS.fields);
      settings.writeInt16LE(PORTRAIT, SETTINGS.orientation);
      settings.writeInt16LE(OWN_PAPER, SETTINGS.paper);
      settings.writeInt16LE(tenths(paperMm.height), SETTINGS.length);
      settings.writeInt16LE(tenths(paperMm.width), SETTINGS.width);
      ask(settings, settings, MODE_IN | MODE_OUT);
      return settings;
    } finally {
      closePrinter(handle[0]);
    }
  }

  let device: unknown = null;
  let measures: PaperMeasures;
  return {
    open(printer, title, paperMm) {
      device = call.now('CreateDCW', createDevice, ['WINSPOOL', printer, null, settingsFor(printer, paperMm)]);
      const info = { size: koffi.sizeof(DocInfo), name: title, output: null, dataType: null, kind: 0 };
      call.now('StartDocW', startDoc, [device, info], isNotPositive);
      const measure = (of: keyof typeof DEVICE): number => deviceCaps(device, DEVICE[of]);
      measures = {
        dots: { width: measure('printableWidth'), height: measure('printableHeight') },
        edge: { left: measure('left'), top: measure('top') },
        dotsPerInch: measure('dotsPerInch'),
        dotsPerInchDown: measure('dotsPerInchDown'),
      };
      return measures;
    },
    page(picture, place = { left: 0, top: 0, width: measures.dots.width }) {
      const { width, height } = picture;
      const onPaper = [place.left, place.top, place.width, heightOnPaper(picture, place, measures)];
      const { header, rows } = toBitmap(picture);
      call.now('StartPage', startPage, [device], isNotPositive);
      const draw = [device, ...onPaper, 0, 0, width, height, rows, header, 0, SOURCE_COPY];
      call.now('StretchDIBits', drawPicture, draw, isNotPositive);
      call.now('EndPage', endPage, [device], isNotPositive);
    },
    finish() {
      call.now('EndDoc', endDoc, [device], isNotPositive);
      deleteDevice(device);
    },
    cancel() {
      abortDoc(device);
      deleteDevice(device);
    },
  };
}

/** The height that keeps the picture's proportions, also when the printer has more dots per inch one way than the other. */
const heightOnPaper = (
  { width, height }: Picture,
  place: Pick<PaperPlace, 'width'>,
  { dotsPerInch, dotsPerInchDown }: Pick<PaperMeasures, 'dotsPerInch' | 'dotsPerInchDown'>,
) => Math.round((height * place.width * dotsPerInchDown) / (width * dotsPerInch));

/** Three bytes per dot, rows from the bottom up and padded to four bytes: the only format that every driver draws. */
function toBitmap({ width, height, rgba }: Picture): { header: Buffer; rows: Buffer } {
  const header = Buffer.alloc(40);
  header.writeUInt32LE(header.length, 0);
  header.writeInt32LE(width, 4);
  header.writeInt32LE(height, 8);
  header.writeUInt16LE(1, 12); // planes
  header.writeUInt16LE(24, 14); // bits a dot
  const rowBytes = Math.ceil((width * 3) / 4) * 4;
  const rows = Buffer.alloc(rowBytes * height);
  for (let y = 0; y < height; y += 1) {
    let to = (height - 1 - y) * rowBytes;
    for (let from = y * width * 4; from < (y + 1) * width * 4; from += 4) {
      rows[to] = rgba[from + 2]!;
      rows[to + 1] = rgba[from + 1]!;
      rows[to + 2] = rgba[from]!;
      to += 3;
    }
  }
  return { header, rows };
}
