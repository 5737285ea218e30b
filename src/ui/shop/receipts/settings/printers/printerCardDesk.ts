// Choosing and trying the printer of this computer. The program stores the choice, not the page.

import type { DesktopBridge } from '../../../../../contracts/desktopBridge.ts';
import { PrintAction } from '../../../../../contracts/printing.ts';
import type { JsonRecord } from '../../../../../rules/values.ts';
import { createView } from '../../../../base/desk.ts';
import {
  type PrintActionButton,
  type PrintRequest,
  printSettingsFromChoice,
  runPrintAction,
} from '../../../../base/print/printClient.ts';
import type { DesktopKey } from '../../../../locales/desktop/english.ts';

export interface PrinterCardView {
  /** Null until the program has sent its list of printers. */
  readonly status: JsonRecord | null;
  /** The action that is still running. */
  readonly busyWith: PrintActionButton['id'] | 'choice' | 'file' | null;
  /** The answer to the last action, and the text to show when it succeeded. */
  readonly note: { readonly reply: JsonRecord; readonly doneKey: DesktopKey | null } | null;
}

const NO_PRINTERS: JsonRecord = { chosen: false, settings: {}, printers: [] };

export function createPrinterCardDesk(bridge: Pick<DesktopBridge, 'print'>) {
  const { change, ...shown } = createView<PrinterCardView>({ status: null, busyWith: null, note: null });
  const run = (request: PrintRequest) => runPrintAction(bridge, request);

  async function load(): Promise<void> {
    const reply = await run({ action: PrintAction.Status });
    change({ status: reply.ok === true ? reply : NO_PRINTERS });
  }

  async function alone(busyWith: NonNullable<PrinterCardView['busyWith']>, work: () => Promise<PrinterCardView['note']>) {
    if (shown.view().busyWith !== null) return;
    change({ busyWith, note: null });
    change({ note: await work(), busyWith: null });
  }

  return Object.freeze({
    ...shown,
    open() {
      void load();
      return () => undefined;
    },
    async choose(choice: string): Promise<void> {
      const chosen = printSettingsFromChoice(choice, shown.view().status ?? NO_PRINTERS);
      if (chosen === null) return;
      await alone('choice', async () => {
        const reply = await run({ action: PrintAction.SetSettings, settings: chosen });
        const [problem] = Array.isArray(reply.problems) ? reply.problems : [];
        await load();
        return { reply: problem === undefined ? reply : { ...reply, message: problem }, doneKey: 'desktop.printerSaved' };
      });
    },
    press: ({ id, action, doneKey }: PrintActionButton) => alone(id, async () => ({ reply: await run({ action }), doneKey })),
    openFile: () =>
      alone('file', async () => {
        const reply = await run({ action: PrintAction.OpenSettingsFile });
        return reply.ok === true ? null : { reply, doneKey: null };
      }),
  });
}
