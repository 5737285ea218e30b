// The colours of the dashboard's charts, and how a colour and the length of a bar reach the style sheet.

const TEAL = '#009688';

export const PAYMENT_COLOURS = Object.freeze(['var(--c1)', 'var(--c2)', 'var(--c5)', 'var(--c3)', TEAL, 'var(--c4)']);
export const PRODUCT_COLOURS = Object.freeze(['var(--c1)']);
export const CATEGORY_COLOURS = Object.freeze(['var(--c2)', 'var(--c5)', 'var(--c1)', 'var(--c3)', TEAL]);

export const inTurn = (colours: readonly string[], at: number): string => colours[at % colours.length] ?? '';

/** `percent` of the whole width. */
export const share = (colour: string, percent = 0): Readonly<Record<`--${string}`, string>> => ({
  '--c': colour,
  '--at': `${percent}%`,
});
