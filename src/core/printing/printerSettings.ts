// The printer settings of this computer: one file beside the data, shared by all accounts, and four settings that the pages
// store. Receipts contain names and phone numbers, so they may only go to the shop's own network: a network printer has a local
// address, never a host name, and a printer share is the root of a share.

import type * as nodeFs from 'node:fs';
import { moveFileNow } from '../../files/moveFile.ts';
import { isRecord, parse, parseRecord, recordOf } from '../../rules/values.ts';
import { noteLoss } from '../quietly.ts';

export const PrintMode = Object.freeze({
  /** Silently through the system's driver, by printer name. */
  Os: 'os',
  Tcp: 'tcp',
  /** Raw bytes to a Windows printer share. */
  Share: 'share',
  /** The print dialog, every time. */
  Dialog: 'dialog',
});
export type PrintMode = (typeof PrintMode)[keyof typeof PrintMode];
export const MODES: readonly PrintMode[] = Object.freeze(Object.values(PrintMode));

export const PAPERS = Object.freeze(['80mm', '58mm', 'A4'] as const);
export type Paper = (typeof PAPERS)[number];

/** Printable dots per line, at 203 per inch: an 80 mm roll prints 72 mm, a 58 mm roll 48 mm. */
export const PAPER_DOTS: Readonly<Record<Paper, number>> = Object.freeze({ '80mm': 576, '58mm': 384, A4: 576 });
const PRINTED_MM: Readonly<Partial<Record<Paper, number>>> = { '80mm': 72, '58mm': 48 };

export const MAX_COPIES = 5;
export const MAX_END_LINES = 5;
export const DEFAULT_TCP_PORT = 9100;

export const SETTINGS_FILE = 'printer-settings.json';

/** The settings file, in the order of its fields. */
export interface PrinterSettings {
  readonly version: 1;
  readonly mode: PrintMode;
  /** Empty: the system's default printer. */
  readonly deviceName: string;
  readonly host: string;
  readonly port: number;
  readonly share: string;
  /** Null: as wide as the pages draw their receipts. */
  readonly paper: Paper | null;
  readonly cut: boolean;
  readonly drawerConnected: boolean;
  readonly openDrawerOnCashSale: boolean;
  readonly openDrawerOnCashInOut: boolean;
  /** The printer share that gets the drawer's pulse when receipts are printed through a driver. */
  readonly drawerShare: string;
  readonly printShiftReport: boolean;
}

export const DEFAULT_SETTINGS: PrinterSettings = Object.freeze({
  version: 1,
  mode: PrintMode.Os,
  deviceName: '',
  host: '',
  port: DEFAULT_TCP_PORT,
  share: '',
  paper: null,
  cut: true,
  drawerConnected: false,
  openDrawerOnCashSale: true,
  openDrawerOnCashInOut: true,
  drawerShare: '',
  printShiftReport: false,
});

/** The pages' own printing keys, read here and never written. */
export const KvKey = Object.freeze({
  AutoPrint: 'RECEIPT.AUTOPRINTRECEIPT',
  Copies: 'RECEIPT.NUMBEROFCOPIES',
  Width: 'RECEIPT.RECEIPTWIDTH',
  EndLines: 'printer.extraEndLines',
});

/** The settings in force, from the file and the pages' keys. */
export interface EffectiveSettings extends Omit<PrinterSettings, 'paper'> {
  readonly paper: Paper;
  readonly receiptWidth: Paper;
  readonly zoom: number;
  readonly dots: number;
  readonly autoPrint: boolean;
  readonly copies: number;
  readonly endLines: number;
  readonly silent: boolean;
  readonly raw: boolean;
  readonly kicksDrawerOnCashSale: boolean;
  readonly kicksDrawerOnCashInOut: boolean;
}

export type SettingsFs = Pick<typeof nodeFs, 'readFileSync' | 'writeFileSync' | 'renameSync' | 'mkdirSync'>;

/** The shop's settings, as the pages store them. `LIST_LAYOUT` is the billing screen with a table for scanned products. */
const SHOP_SETTINGS_KEY = 'businessSettings';
const LAYOUT_SETTING = 'GENERAL.HOMESCREENLAYOUTTYPE';
const LIST_LAYOUT = 2;

const DECIMAL_GROUP = /^(0|[1-9]\d{0,2})$/;
const SHARE_PATH = /^\\\\([^\\]+)\\([^\\]+)$/;
const COMPUTER_NAME = /^(?!\d+$)[a-z\d][a-z\d-]{0,14}$/i;
const SHARE_NAME = /^(?!.*\.\.)[a-z\d][a-z\d _.$-]{0,79}$/i;
const DEVICE_NAME = /^[^\x00-\x1f\x7f<>"|?*]{1,200}$/;

/** An address on this computer or in its local network. */
export function isLanIPv4(host: unknown): host is string {
  if (typeof host !== 'string') return false;
  const groups = host.trim().split('.');
  if (groups.length !== 4 || !groups.every((group) => DECIMAL_GROUP.test(group) && Number(group) <= 255)) return false;
  const [first, second = 0] = groups.map(Number);
  return (
    first === 10 ||
    first === 127 ||
    (first === 172 && second >= 16 && second <= 31) ||
    (first === 192 && second === 168) ||
    (first === 169 && second === 254)
  );
}

/**
 * Returns "\\HOST\SHARE" with backslashes, or null. Only the root of a share is accepted, because writing to it never makes a new
 * file.
 */
export function normaliseShare(path: unknown): string | null {
  if (typeof path !== 'string') return null;
  const [, host = '', share = ''] = SHARE_PATH.exec(path.trim().replaceAll('/', '\\')) ?? [];
  const isHost = COMPUTER_NAME.test(host) || (isLanIPv4(host) && host === host.trim());
  return isHost && SHARE_NAME.test(share) ? `\\\\${host}\\${share}` : null;
}

const oneOf = <T>(values: readonly T[], value: unknown): T | undefined => values.find((known) => known === value);

function portOf(value: unknown): number {
  const port = typeof value === 'number' || typeof value === 'string' ? Number(value) : 0;
  return Number.isInteger(port) && port >= 1 && port <= 65_535 ? port : DEFAULT_TCP_PORT;
}

export function normaliseSettings(input: unknown): PrinterSettings {
  const from = recordOf(input);
  const flag = (name: 'cut' | 'drawerConnected' | 'openDrawerOnCashSale' | 'openDrawerOnCashInOut' | 'printShiftReport') => {
    const value = from[name];
    return typeof value === 'boolean' ? value : DEFAULT_SETTINGS[name];
  };
  return Object.freeze<PrinterSettings>({
    version: 1,
    mode: oneOf(MODES, from.mode) ?? DEFAULT_SETTINGS.mode,
    deviceName: typeof from.deviceName === 'string' && DEVICE_NAME.test(from.deviceName) ? from.deviceName : '',
    host: isLanIPv4(from.host) ? from.host.trim() : '',
    port: portOf(from.port),
    share: normaliseShare(from.share) ?? '',
    paper: oneOf(PAPERS, from.paper) ?? null,
    cut: flag('cut'),
    drawerConnected: flag('drawerConnected'),
    openDrawerOnCashSale: flag('openDrawerOnCashSale'),
    openDrawerOnCashInOut: flag('openDrawerOnCashInOut'),
    drawerShare: normaliseShare(from.drawerShare) ?? '',
    printShiftReport: flag('printShiftReport'),
  });
}

/** The reasons why the settings can't be saved; `typed` is the record as the user left it. */
export function settingsProblems(settings: PrinterSettings, typed: unknown): string[] {
  const problems: string[] = [];
  const isTyped = (name: keyof PrinterSettings) => isRecord(typed) && String(typed[name] ?? '').trim() !== '';
  if (settings.mode === PrintMode.Tcp && settings.host === '') {
    problems.push(
      isTyped('host')
        ? "Use the printer's local network address (for example 192.168.1.50). Internet addresses are not allowed."
        : "Enter the printer's network address.",
    );
  }
  if (settings.mode === PrintMode.Share && settings.share === '') {
    problems.push('Enter the printer share as \\\\COMPUTER\\SHARENAME (for example \\\\localhost\\POS80).');
  }
  if (settings.drawerShare === '' && isTyped('drawerShare')) {
    problems.push('The cash drawer share must look like \\\\COMPUTER\\SHARENAME.');
  }
  if (settings.deviceName === '' && isTyped('deviceName')) problems.push('That printer name is not valid.');
  return problems;
}

/** Shrinks a receipt that was drawn for a wider roll; a narrow one keeps its size on a wide roll. */
export function receiptZoom(paper: Paper, receiptWidth: Paper): number {
  const printed = PRINTED_MM[paper];
  const drawn = PRINTED_MM[receiptWidth];
  if (printed === undefined || drawn === undefined || printed >= drawn) return 1;
  return Number((printed / drawn).toFixed(4));
}

/**
 * On that billing screen, a receipt is printed only when the cashier asks for it. A drawer that waited for an automatic print
 * would open seconds late.
 */
const printsOnlyWhenAsked = (shopSettings: unknown): boolean => Number(parseRecord(shopSettings)[LAYOUT_SETTING]) === LIST_LAYOUT;

/** `keys` is the main process's copy of the pages' storage. */
export function effectiveSettings(settings: PrinterSettings, keys: unknown): EffectiveSettings {
  const from = recordOf(keys);
  const wholeNumber = (key: string, least: number, most: number) => {
    const number = Number(from[key]);
    return Number.isInteger(number) ? Math.min(most, Math.max(least, number)) : least;
  };
  const receiptWidth = oneOf(PAPERS, from[KvKey.Width]) ?? '80mm';
  const paper = settings.paper ?? receiptWidth;
  return Object.freeze<EffectiveSettings>({
    ...settings,
    paper,
    receiptWidth,
    zoom: receiptZoom(paper, receiptWidth),
    dots: PAPER_DOTS[paper],
    autoPrint: from[KvKey.AutoPrint] === '1' && !printsOnlyWhenAsked(from[SHOP_SETTINGS_KEY]),
    copies: wholeNumber(KvKey.Copies, 1, MAX_COPIES),
    endLines: wholeNumber(KvKey.EndLines, 0, MAX_END_LINES),
    silent: settings.mode !== PrintMode.Dialog,
    raw: settings.mode === PrintMode.Tcp || settings.mode === PrintMode.Share,
    kicksDrawerOnCashSale: settings.drawerConnected && settings.openDrawerOnCashSale,
    kicksDrawerOnCashInOut: settings.drawerConnected && settings.openDrawerOnCashInOut,
  });
}

/** A missing or broken file gives the defaults and stays as it is. */
export function readSettings(fs: Pick<SettingsFs, 'readFileSync'>, file: string): PrinterSettings {
  try {
    // Some editors begin the file with a byte order mark.
    const withoutMark = fs.readFileSync(file, 'utf8').replace(/^\uFEFF/, '');
    return normaliseSettings(parse(withoutMark));
  } catch (error) {
    noteLoss(error, 'ENOENT');
    return DEFAULT_SETTINGS;
  }
}

/** Throws the file system's error; the old file then stays. */
export function writeSettings(
  fs: SettingsFs,
  file: string,
  settings: unknown,
  folderOf?: (path: string) => string,
): PrinterSettings {
  const saved = normaliseSettings(settings);
  if (folderOf) fs.mkdirSync(folderOf(file), { recursive: true });
  fs.writeFileSync(`${file}.tmp`, `${JSON.stringify(saved, null, 2)}\n`, 'utf8');
  moveFileNow(fs, `${file}.tmp`, file);
  return saved;
}
