// What every caller of a text does with it, whichever dictionary it came from.

export type TextValues = Readonly<Record<string, string | number | boolean | null | undefined>>;

/** Puts the values in, all in one pass: a customer called "{amount}" or "A$&B" comes out as typed. */
export const fillPlaceholders = (text: string, values: TextValues): string =>
  text.replace(/\{(\w+)\}/g, (placeholder, name: string) => String(values[name] ?? placeholder));

/** The key of the text for exactly one, where a count decides between two texts. */
export const withOneSuffix = <Key extends string>(key: Key, count: number): Key | `${Key}One` =>
  count === 1 ? `${key}One` : key;
