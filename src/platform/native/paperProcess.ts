// Printing through a driver happens in a process of its own. A driver waits for as long as it likes, for its own Save box or for a printer that
// is gone, and Node.js has four threads for all calls that wait: four receipts would keep it from looking up an address, and from ending.
// What doesn't answer in time is ended here, and then prints no more.

import { type ChildProcess, spawn } from 'node:child_process';
import { fileURLToPath } from 'node:url';
import type { NativeCalls, PaperJob, PaperMeasures } from './calls.ts';
import { systemError } from './libraries.ts';

/** What one process does, one step after the other; every call waits. */
export interface PaperSteps {
  open(printer: string, title: string, paperMm: { width: number; height: number }): PaperMeasures;
  page(...page: Parameters<PaperJob['page']>): void;
  finish(): void;
  cancel(): void;
}

type Step = keyof PaperSteps;
interface Asked {
  readonly step: Step;
  readonly args: never[];
}
interface Answered {
  readonly value?: unknown;
  /** `code` is the number that Windows gives. */
  readonly failure?: { readonly message: string; readonly code: number | undefined };
}

const NO_PRINTER = 1801; // ERROR_INVALID_PRINTER_NAME
const CANCEL_MS = 3000; // it only has to throw away what it holds
const SILENT = 'The printer driver does not answer.';

export function createPaperJobs(
  defaultPrinter: () => string,
  program = fileURLToPath(new URL('./paperEntry.ts', import.meta.url)),
): NativeCalls['startPaperJob'] {
  return async (printer, title, paperMm, ms) => {
    const name = printer || defaultPrinter();
    if (!name) throw systemError('GetDefaultPrinterW', NO_PRINTER);
    const child = spawn(process.execPath, [program], {
      stdio: ['ignore', 'ignore', 'ignore', 'ipc'],
      serialization: 'advanced', // pictures
      windowsHide: true,
    });
    if (ms !== undefined) endAfter(child, ms);
    const ask = asker(child);
    const leave = () => {
      if (child.connected) child.disconnect(); // and it ends by itself
    };
    const cancel = () => {
      endAfter(child, CANCEL_MS);
      ask('cancel')
        .catch(() => {}) // it has ended
        .finally(leave);
    };
    try {
      const measures = (await ask('open', name, title, paperMm)) as PaperMeasures;
      return Object.freeze<PaperJob>({
        ...measures,
        page: async (...page) => void (await ask('page', ...page)),
        finish: async () => {
          await ask('finish');
          leave();
        },
        cancel,
      });
    } catch (error) {
      child.kill('SIGKILL');
      throw error;
    }
  };
}

function endAfter(child: ChildProcess, ms: number): void {
  const timer = setTimeout(() => child.kill('SIGKILL'), ms).unref();
  child.once('exit', () => clearTimeout(timer));
}

function asker(child: ChildProcess) {
  const ended = new Promise<never>((_, reject) => {
    child.once('error', reject).once('exit', () => reject(new Error(SILENT)));
  });
  ended.catch(() => {}); // nobody may be waiting
  return async <S extends Step>(step: S, ...args: Parameters<PaperSteps[S]>): Promise<unknown> => {
    const answered = new Promise<Answered>((resolve) => child.once('message', (answer) => resolve(answer as Answered)));
    child.send({ step, args }, () => {}); // its end is told above
    const { value, failure } = await Promise.race([answered, ended]);
    if (failure) throw Object.assign(new Error(failure.message), { code: failure.code });
    return value;
  };
}

/** The other side, in the process itself. */
export function servePaperSteps(steps: PaperSteps): void {
  process.on('message', ({ step, args }: Asked) => {
    const answer = (answered: Answered) => process.send?.(answered);
    try {
      answer({ value: (steps[step] as (...args: never[]) => unknown)(...args) });
    } catch (error) {
      const { message, code } = error as Error & { code?: number };
      answer({ failure: { message, code } });
    }
  });
  process.on('disconnect', () => process.exit());
}
