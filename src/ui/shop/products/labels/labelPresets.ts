// The labels that shops buy: one after the other on a roll, or many on a sheet.

export interface LabelPreset {
  readonly key: string;
  readonly label: string;
  /** In millimetres. */
  readonly width: number;
  readonly height: number;
  /** How many labels stand side by side. */
  readonly columns: number;
  readonly isSheet: boolean;
}

const roll = (key: string, label: string, width: number, height: number): LabelPreset =>
  Object.freeze({ key, label, width, height, columns: 1, isSheet: false });
const sheet = (key: string, label: string, width: number, height: number, columns: number): LabelPreset =>
  Object.freeze({ key, label, width, height, columns, isSheet: true });

const USUAL = roll('DYMO_1_X2_18', 'Dymo - 1″ × 2-1/8″ (25mm × 54mm)', 54, 25);

export const LABEL_PRESETS: readonly LabelPreset[] = Object.freeze([
  roll('DYMO_34_X2_12', 'Dymo - 3/4″ × 2-1/2″ (19mm × 64mm)', 64, 19),
  USUAL,
  roll('DYMO_1_18X3_12', 'Dymo - 1-1/8″ × 3-1/2″ (28mm × 89mm)', 89, 28),
  roll('ZEBRA_1_14X1', 'Zebra - 1-1/4″ × 1″ (32mm × 25mm)', 32, 25),
  roll('ZEBRA_2X1', 'Zebra - 2″ × 1″ (51mm × 25mm)', 51, 25),
  roll('ZEBRA_2_14X1_14', 'Zebra - 2-1/4″ × 1-1/4″ (57mm × 32mm)', 57, 32),
  sheet('A4_525X297', 'A4 sheet - 52.5mm × 29.7mm', 52.5, 29.7, 4),
  sheet('A4_70X297', 'A4 sheet - 70mm × 29.7mm', 70, 29.7, 3),
  sheet('A4_70X37', 'A4 sheet - 70mm × 37mm', 70, 37, 3),
]);

export const labelPresetOf = (key: string): LabelPreset => LABEL_PRESETS.find((preset) => preset.key === key) ?? USUAL;

/** On these rolls the text begins at the start of the label; on all others it is centred. */
export const beginsAtStart = ({ key }: LabelPreset): boolean => key.startsWith('DYMO');
