// Numbers and words by which the server knows what is chosen on a screen.

export const EmployeeStatus = Object.freeze({ ACTIVE: 1, BLOCKED: 2 });
export type EmployeeStatus = (typeof EmployeeStatus)[keyof typeof EmployeeStatus];

/** Of categories and products. */
export const COLOUR_CHOICES = Object.freeze(['grey', 'red', 'pink', 'orange', 'yellow', 'green', 'skyblue', 'purple'] as const);
export type ColourChoice = (typeof COLOUR_CHOICES)[number];
export const DEFAULT_COLOUR: ColourChoice = 'green';
