// The rules of a list that is searched by typing.

export interface Option {
  readonly value: string;
  readonly label: string;
  /** Other words it is found by: a code, a city. */
  readonly keywords?: string;
  /** The colour of the dot before it. */
  readonly color?: string | undefined;
}

/** Lower case without accents, so that "cafe" and "turkiye" find the café and Türkiye. */
const plain = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase();

/** The options that contain every typed word, in their original order. */
export function matchingOptions<Any extends Option>(options: readonly Any[], search: string): readonly Any[] {
  const words = plain(search).split(/\s+/).filter(Boolean);
  if (words.length === 0) return options;
  return options.filter(({ label, keywords }) => {
    const text = plain(`${label} ${keywords ?? ''}`);
    return words.every((word) => text.includes(word));
  });
}

/** The next or previous row, starting over at either end; -1 means that no row is highlighted. */
export function nextRow(marked: number, by: 1 | -1, rows: number): number {
  if (rows === 0) return -1;
  if (marked < 0) return by > 0 ? 0 : rows - 1;
  return (marked + by + rows) % rows;
}
