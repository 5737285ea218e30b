// Writes lists for a spreadsheet. A spreadsheet runs cells that begin like a formula, and anybody can type a name, so such cells get an
// apostrophe in front, which makes them text.

const PLAIN_NUMBER = /^-?\d+(?:\.\d+)?$/;
const BEGINS_FORMULA = /^[=+\-@\t\r]/;

export const toCsv = (rows: readonly (readonly unknown[])[]): string =>
  rows.map((cells) => cells.map(cellText).join(',')).join('\n');

function cellText(value: unknown): string {
  const text = String(value ?? '');
  const isHarmless = typeof value === 'number' || PLAIN_NUMBER.test(text) || !BEGINS_FORMULA.test(text);
  return `"${(isHarmless ? text : `'${text}`).replaceAll('"', '""')}"`;
}
