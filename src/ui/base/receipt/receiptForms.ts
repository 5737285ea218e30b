// On what a receipt is printed, and in which form.

export interface PaperSize {
  readonly key: '80mm' | '58mm' | 'A4';
  /** Millimetres that can be printed on; a roll is wider. */
  readonly width: number;
}

const ROLL_80: PaperSize = Object.freeze({ key: '80mm', width: 72 });

export const PAPER_SIZES: readonly PaperSize[] = Object.freeze([
  ROLL_80,
  Object.freeze({ key: '58mm', width: 48 }),
  Object.freeze({ key: 'A4', width: 210 }),
] as const);

export const paperSizeByKey = (key: string): PaperSize => PAPER_SIZES.find((paper) => paper.key === key) ?? ROLL_80;

export const RECEIPT_TEMPLATES = Object.freeze([
  { id: 'standard', labelKey: 'receipt.templateStandard' },
  { id: 'modern', labelKey: 'receipt.templateModern' },
  { id: 'detailed', labelKey: 'receipt.templateDetailed' },
  { id: 'invoice', labelKey: 'receipt.templateInvoice' },
] as const);
