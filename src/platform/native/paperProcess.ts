// Printing through a driver happens in a process of its own. A driver can wait for ever, for its own Save box or for a printer
// that is gone, and Node.js has only four threads for blocking calls: four such receipts would keep the program from looking up
// an address, and from ending. A driver process that doesn't answer in time is killed, and then prints nothing more.

import { spawn } from 'node:child_process';
import { fileURLToPath } from 'node:url';
import type { NativeCalls, PaperJob, PaperMeasures } from './calls.ts';
import { systemError } from './libraries.ts';

/** The steps by which the process prints one document after another; every call blocks. */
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
  /** `code` is the Windows error number. */
  readonly failure?: { readonly message: string; readonly code: number | undefined };
}

interface Driver {
  ask<S extends Step>(step: S, ...args: Parameters<PaperSteps[S]>): Promise<unknown>;
  /** Kills the process after this time; a later call replaces the time of an earlier one. */
  endAfter(ms: number): void;
  /** No document needs the process now: it must not keep the program from ending. */
  rest(): void;
  wake(): void;
}

const NO_PRINTER = 1801; // ERROR_INVALID_PRINTER_NAME
const LONGEST_MS = 60 * 60_000; // when the caller sets no limit
const CANCEL_MS = 3000; // a cancelled job only has to be discarded
const IDLE_MS = 5 * 60_000; // a start takes half a second on an old computer, which no receipt should wait for between two customers
const SILENT = 'The printer driver does not answer.';

export function createPaperJobs(
  defaultPrinter: () => string,
  program = fileURLToPath(new URL('./paperEntry.ts', import.meta.url)),
): NativeCalls['startPaperJob'] {
  let rested: Driver | null = null; // an idle process, kept for the next document

  function take(): Driver {
    const driver =
      rested ??
      startDriver(program, () => {
        if (rested === driver) rested = null;
      });
    rested = null;
    driver.wake();
    return driver;
  }

  function putAway(driver: Driver): void {
    driver.endAfter(rested ? 0 : IDLE_MS);
    driver.rest();
    rested ??= driver;
  }

  return async (printer, title, paperMm, ms = LONGEST_MS) => {
    const name = printer || defaultPrinter();
    if (!name) throw systemError('GetDefaultPrinterW', NO_PRINTER);
    const driver = take();
    driver.endAfter(ms);
    const measures = (await driver.ask('open', name, title, paperMm).catch((error: unknown) => {
      driver.endAfter(0);
      throw error;
    })) as PaperMeasures;
    return Object.freeze<PaperJob>({
      ...measures,
      page: async (...page) => void (await driver.ask('page', ...page)),
      finish: async () => {
        await driver.ask('finish');
        putAway(driver);
      },
      cancel: () => {
        driver.endAfter(CANCEL_MS);
        driver
          .ask('cancel')
          .catch(() => {}) // it has ended
          .finally(() => driver.endAfter(0));
      },
    });
  };
}

function startDriver(program: string, ended: () => void): Driver {
  const child = spawn(process.execPath, [program], {
    stdio: ['ignore', 'ignore', 'ignore', 'ipc'],
    serialization: 'advanced', // so that pictures can be sent
    windowsHide: true,
  });
  let end: NodeJS.Timeout | undefined;
  const gone = new Promise<never>((_, reject) => {
    child.once('error', reject).once('exit', () => reject(new Error(SILENT)));
  });
  gone.catch(() => {
    clearTimeout(end);
    ended();
  });
  return Object.freeze<Driver>({
    ask: async (step, ...args) => {
      const answered = new Promise<Answered>((resolve) => child.once('message', (answer) => resolve(answer as Answered)));
      child.send({ step, args }, () => {}); // a failure is noticed by the process's exit
      const { value, failure } = await Promise.race([answered, gone]);
      if (failure) throw Object.assign(new Error(failure.message), { code: failure.code });
      return value;
    },
    endAfter: (ms) => {
      clearTimeout(end);
      end = setTimeout(() => {
        ended(); // the exit is reported later, and the next receipt would still be sent to this process
        child.kill('SIGKILL');
      }, ms).unref();
    },
    rest: () => {
      child.unref();
      child.channel?.unref();
    },
    wake: () => {
      child.ref();
      child.channel?.ref();
    },
  });
}

/** The other side, which runs in the driver process. */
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
