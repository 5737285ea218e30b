// Lists for a spreadsheet. It would run a cell that begins like a formula, and names are typed by anybody: an apostrophe makes it a text.

const PLAIN_NUMBER = /^-?\d+(?:\.\d+)?$/;
const BEGINS_FORMULA = /^[=+\-@\t\r]/;

export const toCsv = (rows: readonly (readonly unknown[])[]): string =>
  rows.map((cells) => cells.map(cellText).join(',')).join('\n');

function cellText(value: unknown): string {
  const text = String(value ?? '');
  const isHarmless = typeof value === 'number' || PLAIN_NUMBER.test(text) || !BEGINS_FORMULA.test(text);
  return `"${(isHarmless ? text : `'${text}`).replaceAll('"', '""')}"`;
}
