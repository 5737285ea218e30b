// The words that every part of the printing core speaks, next to those in the contracts that pages know too.

import { FailReason } from '../../contracts/printing.ts';
import { PrintText } from '../../rules/printing/printEnglish.ts';

/** Failures that pass: a printer that still starts up, a network under load. A missing printer stays missing. */
export const RETRYABLE: ReadonlySet<FailReason> = new Set([FailReason.Unreachable, FailReason.Timeout, FailReason.IoError]);

/** Paired in the system's own settings, such a printer is an ordinary system printer; pages can't reach it by themselves. */
export const BLUETOOTH_SUPPORT = Object.freeze({
  supported: false,
  useInstead: 'os-printer',
  message: PrintText.bluetooth,
});

/** Why an attempt to print failed. The cashier sees the reason's text; the message is for the log. */
export class PrintError extends Error {
  readonly reason: FailReason;
  /** The job may be printing already, so it is never tried again. */
  readonly final: boolean;

  constructor(reason: FailReason, message: string = reason, { final = false }: { readonly final?: boolean } = {}) {
    super(message);
    this.name = 'PrintError';
    this.reason = reason;
    this.final = final;
  }
}
