// The thread that shows one Windows Save box and then ends.

import { parentPort, workerData } from 'node:worker_threads';
import koffi from 'koffi';
import type { SaveOptions } from '../types.ts';
import { textOfUtf16 } from './libraries.ts';
import type { SaveBoxAnswer } from './windowsSaveBox.ts';

const SAVE_FLAGS = 0x2 | 0x4 | 0x8 | 0x800 | 0x80000; // overwrite prompt, no read-only box, keep our folder, path must exist, explorer look
const MAX_PATH_CHARS = 32_768;

function ask(o: SaveOptions): SaveBoxAnswer {
  const pointer = koffi.pointer('void');
  const text = 'const char16_t *';
  const SaveBox = koffi.struct({
    structSize: 'uint32_t',
    owner: pointer,
    instance: pointer,
    filter: pointer,
    customFilter: pointer,
    maxCustomFilter: 'uint32_t',
    filterIndex: 'uint32_t',
    file: pointer,
    maxFile: 'uint32_t',
    fileTitle: pointer,
    maxFileTitle: 'uint32_t',
    initialDir: pointer,
    title: text,
    flags: 'uint32_t',
    fileOffset: 'uint16_t',
    fileExtension: 'uint16_t',
    defaultExtension: text,
    customData: 'intptr_t',
    hook: pointer,
    templateName: pointer,
    reservedPointer: pointer,
    reserved: 'uint32_t',
    flagsEx: 'uint32_t',
  });
  const dialogs = koffi.load('comdlg32.dll');
  const getSaveFileName = dialogs.func('GetSaveFileNameW', 'int32_t', [koffi.inout(koffi.pointer(SaveBox))]);
  const dialogError = dialogs.func('CommDlgExtendedError', 'uint32_t', []);
  const foregroundWindow = koffi.load('user32.dll').func('GetForegroundWindow', pointer, []);

  const file = Buffer.alloc(MAX_PATH_CHARS * 2);
  file.write(o.defaultPath, 0, (MAX_PATH_CHARS - 1) * 2, 'utf16le');
  const chosen = getSaveFileName({
    structSize: koffi.sizeof(SaveBox),
    // The browser's window, in which the user has just clicked: without an owner the box may open behind it.
    owner: foregroundWindow(),
    instance: null,
    filter: filterOf(o.filters),
    customFilter: null,
    maxCustomFilter: 0,
    filterIndex: 1,
    file,
    maxFile: MAX_PATH_CHARS,
    fileTitle: null,
    maxFileTitle: 0,
    initialDir: null,
    title: o.title,
    flags: SAVE_FLAGS,
    fileOffset: 0,
    fileExtension: 0,
    defaultExtension: o.filters[0]?.extensions.find((e) => e !== '*') ?? null,
    customData: 0,
    hook: null,
    templateName: null,
    reservedPointer: null,
    reserved: 0,
    flagsEx: 0,
  });
  if (chosen !== 0) return textOfUtf16(file);
  const failure: number = dialogError();
  return failure === 0 ? null : failure;
}

/** Pairs of name and pattern, each ended by a zero, and one more zero at the end. */
function filterOf(filters: SaveOptions['filters']): Buffer | null {
  if (filters.length === 0) return null;
  const pairs = filters.map((f) => `${f.name}\0${f.extensions.map((e) => `*.${e}`).join(';')}\0`);
  return Buffer.from(`${pairs.join('')}\0`, 'utf16le');
}

const o: SaveOptions = workerData;
parentPort?.postMessage(ask(o));
