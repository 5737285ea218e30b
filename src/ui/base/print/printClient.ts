// Printing in the settings screen: the choice of a printer, and four actions to test it. The main process does the printing.

import type { DesktopBridge } from '../../../contracts/desktopBridge.ts';
import { PrintAction } from '../../../contracts/printing.ts';
import { PrintText } from '../../../rules/printing/printEnglish.ts';
import { printTextIn } from '../../../rules/printing/printTexts.ts';
import { isRecord, type JsonRecord, recordOf, text } from '../../../rules/values.ts';
import type { DesktopKey } from '../../locales/desktop/english.ts';
import { desktopText } from '../api/apiError.ts';

export type PrintRequest = { readonly action: PrintAction; readonly [field: string]: unknown };

export interface PrintActionButton {
  readonly id: 'test' | 'drawer' | 'shift' | 'pdf';
  readonly action: PrintAction;
  readonly labelKey: DesktopKey;
  /** Null when the reply brings its own text. */
  readonly doneKey: DesktopKey | null;
}

export const DESKTOP_PRINT_ACTIONS: readonly PrintActionButton[] = Object.freeze([
  { id: 'test', action: PrintAction.Test, labelKey: 'desktop.testPrint', doneKey: 'desktop.printSent' },
  { id: 'drawer', action: PrintAction.Drawer, labelKey: 'desktop.openDrawer', doneKey: 'desktop.drawerSent' },
  { id: 'shift', action: PrintAction.ShiftReport, labelKey: 'desktop.printShiftReport', doneKey: 'desktop.printSent' },
  { id: 'pdf', action: PrintAction.LastReceiptPdf, labelKey: 'desktop.saveLastReceiptPdf', doneKey: null },
]);

const failed = (message: string): JsonRecord => ({ ok: false, message });

/** Never throws: the returned record tells what went wrong. */
export async function runPrintAction(bridge: Pick<DesktopBridge, 'print'> | null, request: PrintRequest): Promise<JsonRecord> {
  if (!bridge) return failed(PrintText['not-configured']);
  const reply = await bridge.print.action(request).catch(() => null);
  return isRecord(reply) ? reply : failed(PrintText['io-error']);
}

/** For the line under the buttons; an empty text when there is nothing to say. */
export function printResultText(
  language: string,
  { ok, cancelled, message }: JsonRecord,
  doneKey: DesktopKey | null = null,
): { readonly text: string; readonly ok: boolean } {
  if (cancelled === true) return { text: '', ok: true };
  const said = typeof message === 'string' ? message : '';
  if (ok !== true) return { text: printTextIn(language, said || PrintText['io-error']), ok: false };
  return { text: doneKey ? desktopText(language, doneKey) : printTextIn(language, said), ok: true };
}

export type PrinterChoice = 'notChosen' | 'dialog' | 'default' | 'network' | `os:${string}`;

/** With the key of a text, or with a printer's own name. */
export type PrinterOption = { readonly value: PrinterChoice; readonly disabled?: true } & (
  | { readonly key: DesktopKey }
  | { readonly label: string }
);

const MAX_PRINTER_CHOICES = 20;
const NAME_CHARS = 256;
const PRINTER = 'os:';

const cleanPrinterName = (name: unknown): string | null =>
  typeof name === 'string' && name !== '' && name.length <= NAME_CHARS && !/[\0-\x1f\x7f]/.test(name) ? name : null;

const isPrinter = (choice: string): choice is `os:${string}` => choice.startsWith(PRINTER);

function currentChoice(chosen: unknown, { mode, deviceName }: JsonRecord): PrinterChoice {
  if (chosen === false) return 'notChosen';
  if (mode === 'dialog') return 'dialog';
  if (mode && mode !== 'os') return 'network';
  const name = cleanPrinterName(deviceName);
  return name === null ? 'default' : `${PRINTER}${name}`;
}

const settingsIn = ({ settings }: JsonRecord): JsonRecord => recordOf(settings);

/** The printers of this computer and the chosen one, also when it is no longer there. */
export function printerChoiceModel(status: JsonRecord): {
  readonly value: PrinterChoice;
  readonly options: readonly PrinterOption[];
} {
  const settings = settingsIn(status);
  const printers: readonly unknown[] = Array.isArray(status.printers) ? status.printers : [];
  const installed = printers.map((printer) => cleanPrinterName(isRecord(printer) ? printer.name : null));
  const names = new Set([...new Set(installed.filter((name) => name !== null))].slice(0, MAX_PRINTER_CHOICES));
  const value = currentChoice(status.chosen, settings);
  if (isPrinter(value)) names.add(value.slice(PRINTER.length));
  const options: PrinterOption[] = [
    { value: 'dialog', key: 'desktop.printerDialog' },
    { value: 'default', key: 'desktop.printerWindowsDefault' },
    ...[...names].map((label): PrinterOption => ({ value: `${PRINTER}${label}`, label })),
  ];
  if (value === 'notChosen') options.unshift({ value, key: 'desktop.printerNotChosen', disabled: true });
  if (value === 'network') options.push({ value, key: 'desktop.printerNetwork', disabled: true });
  return { value, options };
}

/** The settings to save for a choice, with all other fields unchanged; null for an option that only shows the present state. */
export function printSettingsFromChoice(choice: string, status: JsonRecord): JsonRecord | null {
  const settings = settingsIn(status);
  if (choice === 'dialog') return { ...settings, mode: 'dialog' };
  if (choice === 'default') return { ...settings, mode: 'os', deviceName: '' };
  const deviceName = isPrinter(choice) ? cleanPrinterName(choice.slice(PRINTER.length)) : null;
  return deviceName === null ? null : { ...settings, mode: 'os', deviceName };
}

/** The server profile, as the about dialog shows it. */
export const profileLabel = (profile: unknown): string => (text(profile) ?? 'dev').toUpperCase();
