// Asks which printer prints the receipts: automatically before the first receipt of a new computer, and from the menu at any
// time.

import { type PrinterSettings, PrintMode } from '../../core/printing/printerSettings.ts';
import type { PageWindow } from '../../platform/index.ts';
import type { AppDialogs } from '../appDialogs.ts';
import { listPrinters, type SystemPrinting } from './hiddenPrint.ts';
import type { InForce, SavedSettings, SettingsInForce } from './settingsInForce.ts';

export interface PrinterQuestionsDeps {
  readonly printing: Pick<SystemPrinting, 'printers'>;
  readonly settings: SettingsInForce;
  readonly dialogs: Pick<AppDialogs, 'box'>;
  readonly getMainWindow: () => PageWindow | null;
}

export interface PrinterQuestions {
  /**
   * Never fails. Everybody who asks while the question is open waits for the same answer; a question that was not answered
   * comes again after the next start.
   */
  askReceiptPrinter(): Promise<void>;
  /** Null when the user changed nothing. */
  choosePrinter(): Promise<SavedSettings | null>;
}

interface Choice {
  readonly label: string;
  /** Missing when the choice saves nothing. */
  readonly change?: Partial<PrinterSettings>;
}

const PRINTERS_ASKED = 6;
const PRINTERS_CHOSEN = 8;
const SYSTEM_DEFAULT: Choice = { label: 'Windows default printer', change: { mode: PrintMode.Os, deviceName: '' } };

const byName = (deviceName: string): Choice => ({ label: deviceName, change: { mode: PrintMode.Os, deviceName } });

function inWords({ chosen, mode, deviceName }: InForce): string {
  if (!chosen) return 'not chosen yet (the print dialog is shown)';
  if (mode === PrintMode.Dialog) return 'the print dialog';
  return mode === PrintMode.Os ? deviceName || SYSTEM_DEFAULT.label : `${mode.toUpperCase()} printer`;
}

export function createPrinterQuestions({ printing, settings, dialogs, getMainWindow }: PrinterQuestionsDeps): PrinterQuestions {
  let asked: Promise<void> | null = null; // null until the question was shown in this run

  async function printerNames(most: number): Promise<Choice[]> {
    return (await listPrinters(printing)).slice(0, most).map(({ name }) => byName(name));
  }

  async function ask(question: { message: string; detail: string }, choices: readonly Choice[], cancelId: number) {
    const buttons = choices.map(({ label }) => label);
    const answer = await dialogs.box(getMainWindow(), { type: 'question', ...question, buttons, defaultId: 0, cancelId });
    const change = choices[answer]?.change;
    return change ? settings.setSettings({ ...settings.fileSettings(), ...change }) : null;
  }

  async function askOnce(): Promise<void> {
    const dialog: Choice = { label: 'Show the print dialog', change: { mode: PrintMode.Dialog } };
    const choices = [dialog, ...(await printerNames(PRINTERS_ASKED)), SYSTEM_DEFAULT, { label: 'Ask me later' }];
    const question = {
      message: 'Which printer prints the receipts on this computer?',
      detail:
        'Receipts then print on it without asking. You can change it any time in Settings > Printers. "Show the print dialog" asks every time.',
    };
    await ask(question, choices, choices.length - 1);
  }

  return Object.freeze<PrinterQuestions>({
    async askReceiptPrinter() {
      if (!settings.unchosen()) return;
      asked ??= askOnce().catch(() => {}); // when this fails, the print dialog asks instead
      await asked;
    },

    async choosePrinter() {
      const dialog: Choice = { label: 'Show the print dialog every time', change: { mode: PrintMode.Dialog } };
      const choices = [{ label: 'Cancel' }, SYSTEM_DEFAULT, ...(await printerNames(PRINTERS_CHOSEN)), dialog];
      const question = {
        message: `Receipt printer for this computer: ${inWords(settings.effective())}`,
        detail:
          'Receipts print without a dialog on the chosen printer. For a network (LAN) or shared USB ESC/POS printer and the cash drawer, use "Open printer settings file".',
      };
      return ask(question, choices, 0);
    },
  });
}
