// Constants and the error that all parts of printing share. Those that pages need too are in the contracts.

import { FailReason } from '../../contracts/printing.ts';
import { PrintText } from '../../rules/printing/printEnglish.ts';

/** Temporary failures, such as a printer that is starting up or a busy network. A missing printer stays missing. */
export const RETRYABLE: ReadonlySet<FailReason> = new Set([FailReason.Unreachable, FailReason.Timeout, FailReason.IoError]);

/**
 * Pages can't reach a Bluetooth printer by themselves. Once paired in the system's settings, it is an ordinary system printer.
 */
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
