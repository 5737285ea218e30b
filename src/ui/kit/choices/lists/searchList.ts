// The rules of a list that is searched by typing.

export interface Option {
  readonly value: string;
  readonly label: string;
  /** Other words it is found by: a code, a city. */
  readonly keywords?: string;
  /** Its own colour, as a dot before it. */
  readonly color?: string | undefined;
}

/** In small letters, Latin ones without their accents: who looks for "cafe" or "turkiye" means the café and Türkiye. */
const plain = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase();

/** Those that hold every typed word, in their order. */
export function matchingOptions<Any extends Option>(options: readonly Any[], search: string): readonly Any[] {
  const words = plain(search).split(/\s+/).filter(Boolean);
  if (words.length === 0) return options;
  return options.filter(({ label, keywords }) => {
    const text = plain(`${label} ${keywords ?? ''}`);
    return words.every((word) => text.includes(word));
  });
}

/** The row after or before the marked one, round the ends; -1 marks none. */
export function nextRow(marked: number, by: 1 | -1, rows: number): number {
  if (rows === 0) return -1;
  if (marked < 0) return by > 0 ? 0 : rows - 1;
  return (marked + by + rows) % rows;
}
