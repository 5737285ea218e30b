import type { BarFormat } from '../../../printing/codes.ts';
import type { LabelPreset } from './labelPresets.ts';

export interface PrintedLabel {
  /** Null when it is not to be printed. */
  readonly price: string | null;
  readonly name: string | null;
  /** Empty when the product has none. */
  readonly code: string;
}

export interface PrintedLabels {
  readonly preset: LabelPreset;
  readonly format: BarFormat;
  readonly labels: readonly PrintedLabel[];
  /** Printed in place of missing bars, on rolls. */
  readonly noBarcode: string;
}
