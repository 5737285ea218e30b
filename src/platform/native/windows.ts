// The Windows calls themselves. Types are given with their exact width, because "long" has another one on other systems;
// so the same declarations can be checked against a library of our own on Linux.

import type { PlatformOptions, Printer } from '../types.ts';
import type { NativeCalls } from './calls.ts';
import { createCaller, type Koffi, textOfUtf16 } from './libraries.ts';
import { createPaperJobs } from './paperProcess.ts';
import { savePath } from './windowsSaveBox.ts';
import { createSessionEndWatch } from './windowsSessionEnd.ts';
import { createToasts } from './windowsToast.ts';

const UI_FORBIDDEN = 0x1; // CRYPTPROTECT_UI_FORBIDDEN
const PRINTER_KINDS = 2 | 4; // local printers, and network printers that this user has connected
const SHOW_NORMAL = 1;
const ANY_PROGRAM = 0xffffffff; // ASFW_ANY: covers the running copy and its browser; a second call would cancel the first
const ERROR_IN_FRONT = 0x10 | 0x10000; // MB_ICONERROR, MB_SETFOREGROUND
const LAST_SHELL_ERROR = 32; // ShellExecuteW answers a failure with a number up to this one

/** Returns null when this is not Windows or its libraries can't be loaded; every caller works without them. */
export async function openNativeCalls(log: PlatformOptions['log']): Promise<NativeCalls | null> {
  if (process.platform !== 'win32') return null;
  try {
    return createNativeCalls((await import('koffi')).default);
  } catch (error) {
    log('native.missing', { error: String(error) });
    return null;
  }
}

/** The trials on Windows begin here, with a library of their own. */
export function createNativeCalls(koffi: Koffi): NativeCalls {
  const call = createCaller(koffi);
  const pointer = koffi.pointer('void');
  const text = 'const char16_t *';

  const kernel = koffi.load('kernel32.dll');
  const localFree = kernel.func('LocalFree', pointer, [pointer]);

  const Blob = koffi.struct({ size: 'uint32_t', data: pointer });
  const crypt = koffi.load('crypt32.dll');
  const blobIn = koffi.pointer(Blob);
  const blobOut = koffi.out(koffi.pointer(Blob));
  const protectData = crypt.func('CryptProtectData', 'int32_t', [blobIn, text, pointer, pointer, pointer, 'uint32_t', blobOut]);
  const unprotectData = crypt.func('CryptUnprotectData', 'int32_t', [
    blobIn,
    pointer,
    pointer,
    pointer,
    pointer,
    'uint32_t',
    blobOut,
  ]);

  function crypted(name: string, fn: typeof protectData, bytes: Uint8Array): Uint8Array {
    const input = Buffer.from(bytes);
    const output = { size: 0, data: null };
    call.now(name, fn, [{ size: input.length, data: input }, null, null, null, null, UI_FORBIDDEN, output]);
    try {
      return Uint8Array.from(koffi.decode(output.data, koffi.array('uint8_t', output.size)));
    } finally {
      localFree(output.data);
    }
  }

  const spooler = koffi.load('winspool.drv');
  const PrinterInfo = koffi.struct({ name: text, server: text, attributes: 'uint32_t' });
  const numberOut = koffi.out(koffi.pointer('uint32_t'));
  const enumPrinters = spooler.func('EnumPrintersW', 'int32_t', [
    'uint32_t',
    text,
    'uint32_t',
    pointer,
    'uint32_t',
    numberOut,
    numberOut,
  ]);
  const getDefaultPrinter = spooler.func('GetDefaultPrinterW', 'int32_t', [pointer, koffi.inout(koffi.pointer('uint32_t'))]);

  function defaultPrinter(): string {
    const name = Buffer.alloc(1024);
    return getDefaultPrinter(name, [name.length / 2]) === 0 ? '' : textOfUtf16(name);
  }

  function printers(): Printer[] {
    const needed = [0];
    const count = [0];
    enumPrinters(PRINTER_KINDS, null, 4, null, 0, needed, count); // level 4 asks no printer and so never waits for one
    if (!needed[0]) return [];
    const list = Buffer.alloc(needed[0]);
    call.now('EnumPrintersW', enumPrinters, [PRINTER_KINDS, null, 4, list, list.length, needed, count]);
    const usual = defaultPrinter();
    return Array.from({ length: count[0] ?? 0 }, (_, i) => {
      const { name }: { name: string } = koffi.decode(list, i * koffi.sizeof(PrinterInfo), PrinterInfo);
      return { name, displayName: name, isDefault: name === usual };
    });
  }

  const startCom = koffi.load('ole32.dll').func('CoInitializeEx', 'int32_t', [pointer, 'uint32_t']);
  const shellExecute = koffi.load('shell32.dll').func('ShellExecuteW', 'intptr_t', [pointer, text, text, text, text, 'int32_t']);

  const createMutex = kernel.func('CreateMutexW', pointer, [pointer, 'int32_t', text]);
  const user = koffi.load('user32.dll');
  const allowInFront = user.func('AllowSetForegroundWindow', 'int32_t', ['uint32_t']);
  const messageBox = user.func('MessageBoxW', 'int32_t', [pointer, text, text, 'uint32_t']);

  return Object.freeze<NativeCalls>({
    protect: (plain) => crypted('CryptProtectData', protectData, plain),
    unprotect: (sealed) => crypted('CryptUnprotectData', unprotectData, sealed),
    savePath,
    printers,
    startPaperJob: createPaperJobs(defaultPrinter),
    toast: createToasts(koffi),
    open: (target) => {
      startCom(null, 0x2 | 0x4); // single-threaded COM, which the shell needs; starting it twice does no harm
      call.now('ShellExecuteW', shellExecute, [null, 'open', target, null, null, SHOW_NORMAL], (answer) => {
        return Number(answer) <= LAST_SHELL_ERROR;
      });
    },
    watchSessionEnd: (e) => createSessionEndWatch(koffi, e),
    holdName: (name) => void createMutex(null, 0, name),
    letOthersInFront: () => void allowInFront(ANY_PROGRAM),
    tell: async (title, message) => {
      await call.later('MessageBoxW', messageBox, [null, message, title, ERROR_IN_FRONT]);
    },
  });
}
