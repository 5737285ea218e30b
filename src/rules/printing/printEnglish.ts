// The print notices in English; main process and pages also exchange them in English.

import { FailReason } from '../../contracts/printing.ts';

export const PrintText = Object.freeze({
  [FailReason.NoPrinter]:
    'No printer is set for this computer. The bill is saved. Choose a printer in Settings > Printers, then Reprint.',
  [FailReason.PrinterNotFound]:
    'The printer was not found. The bill is saved. Check the printer is on and connected, then Reprint.',
  [FailReason.Unreachable]: 'The printer did not answer. The bill is saved. Check the cable / network, then Reprint.',
  [FailReason.Timeout]: 'The printer took too long. The bill is saved. Check the printer, then Reprint.',
  [FailReason.IoError]: 'Printing failed. The bill is saved. Check the printer, then Reprint.',
  [FailReason.NotConfigured]: 'This printer setting is not complete. The bill is saved. Check Settings > Printers.',
  [FailReason.Unsupported]: 'This printer type is not supported on this computer. The bill is saved.',
  [FailReason.Cancelled]: 'Printing was cancelled. The bill is saved.',
  drawerNeedsRaw:
    'The cash drawer needs a printer share name or a network printer (Settings > Printers), or turn on "open drawer" in the printer driver.',
  reprintGone: 'This print is too old to repeat. Open the bill in Receipts and print it again.',
  pdfSaved: 'PDF saved.',
  pdfNone: 'Nothing printed yet. Open a bill and print it first.',
  noOpenShift: 'No open shift on this computer.',
  noShiftReport: 'The shift is closed, but its report could not be printed. You find its figures in the list of shifts.',
  noReprint: 'You do not have permission to resend or reprint this bill. Please ask the business owner.',
  bluetooth:
    'Bluetooth printers: pair the printer in Windows Settings > Bluetooth & devices, install its Windows driver, then choose it in Settings > Printers. Direct Bluetooth from the app is not supported on this computer.',
});
export type PrintTextKey = keyof typeof PrintText;

export const PRINT_BUTTONS_EN = Object.freeze({ close: 'Close', reprint: 'Reprint' });
export type PrintButtonKey = keyof typeof PRINT_BUTTONS_EN;
