// Numbers and words by which the server knows what is chosen on a screen.

/** Of a report that is downloaded. */
export const ExportType = Object.freeze({ PDF: 1, EXCEL: 2 });
export type ExportType = (typeof ExportType)[keyof typeof ExportType];

export const EmployeeStatus = Object.freeze({ ACTIVE: 1, BLOCKED: 2 });
export type EmployeeStatus = (typeof EmployeeStatus)[keyof typeof EmployeeStatus];

export const Gender = Object.freeze({ NONE: 0, MALE: 1, FEMALE: 2 });
export type Gender = (typeof Gender)[keyof typeof Gender];

export const GENDER_OPTIONS = Object.freeze([
  { value: Gender.MALE, labelKey: 'customers.male' },
  { value: Gender.FEMALE, labelKey: 'customers.female' },
] as const);

/** Of categories and products. */
export const COLOUR_CHOICES = Object.freeze(['grey', 'red', 'pink', 'orange', 'yellow', 'green', 'skyblue', 'purple'] as const);
export type ColourChoice = (typeof COLOUR_CHOICES)[number];
export const DEFAULT_COLOUR: ColourChoice = 'green';
