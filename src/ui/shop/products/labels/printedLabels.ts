import type { BarFormat } from '../../../printing/codes.ts';
import type { LabelPreset } from './labelPresets.ts';

export interface PrintedLabel {
  /** Null where it isn't to be printed. */
  readonly price: string | null;
  readonly name: string | null;
  /** Empty when the product has none. */
  readonly code: string;
}

export interface PrintedLabels {
  readonly preset: LabelPreset;
  readonly format: BarFormat;
  readonly labels: readonly PrintedLabel[];
  /** In place of the bars, on rolls. */
  readonly noBarcode: string;
}
