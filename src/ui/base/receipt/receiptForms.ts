// The paper sizes and templates of a receipt.

export interface PaperSize {
  readonly key: '80mm' | '58mm' | 'A4';
  readonly label: string;
  /** The printable width in millimetres; the roll itself is wider. */
  readonly width: number;
}

const ROLL_80: PaperSize = Object.freeze({ key: '80mm', label: '80mm Thermal', width: 72 });

export const PAPER_SIZES: readonly PaperSize[] = Object.freeze([
  ROLL_80,
  Object.freeze({ key: '58mm', label: '58mm Thermal', width: 48 }),
  Object.freeze({ key: 'A4', label: 'A4 Invoice', width: 210 }),
] as const);

export const paperSizeByKey = (key: string): PaperSize => PAPER_SIZES.find((paper) => paper.key === key) ?? ROLL_80;

export const RECEIPT_TEMPLATES = Object.freeze([
  { id: 'standard', labelKey: 'receipt.templateStandard', description: 'Classic thermal printer style with monospace font' },
  { id: 'modern', labelKey: 'receipt.templateModern', description: 'Clean sans-serif with card-like sections' },
  { id: 'detailed', labelKey: 'receipt.templateDetailed', description: 'GST invoice style with full table columns' },
  { id: 'invoice', labelKey: 'receipt.templateInvoice', description: 'Tax invoice with item code, tax breakdown, balance' },
] as const);
