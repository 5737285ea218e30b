// Reads a text file as a table. Depending on the computer's country, programs separate the cells by a comma, a semicolon or a
// tab.

const SEPARATORS = [',', ';', '\t'];

/** The separator that is most frequent in the first line. */
function separatorOf(text: string): string {
  const [line = ''] = text.split(/[\r\n]/, 1);
  const counts = SEPARATORS.map((sign) => line.split(sign).length);
  return SEPARATORS[counts.indexOf(Math.max(...counts))] ?? ',';
}

export function parseCsv(text: string): string[][] {
  const separator = separatorOf(text);
  const plain = `[^${separator}\\r\\n]*`;
  const cell = new RegExp(`(?:"([^"]*(?:""[^"]*)*)"(${plain})|(${plain}))(${separator}|\\r\\n|\\r|\\n|$)`, 'y');
  const rows: string[][] = [[]];
  while (cell.lastIndex < text.length) {
    const [, quoted, rest = '', bare = '', end] = cell.exec(text) ?? [];
    rows.at(-1)?.push((quoted === undefined ? bare : quoted.replaceAll('""', '"') + rest).trim());
    if (end !== separator) rows.push([]);
  }
  return rows.filter((row) => row.length > 0);
}
