// The server's codes for the choices on the screens.

export const EmployeeStatus = Object.freeze({ ACTIVE: 1, BLOCKED: 2 });
export type EmployeeStatus = (typeof EmployeeStatus)[keyof typeof EmployeeStatus];

/** The colours of categories and products. */
export const COLOUR_CHOICES = Object.freeze(['grey', 'red', 'pink', 'orange', 'yellow', 'green', 'skyblue', 'purple'] as const);
export type ColourChoice = (typeof COLOUR_CHOICES)[number];
export const DEFAULT_COLOUR: ColourChoice = 'green';
