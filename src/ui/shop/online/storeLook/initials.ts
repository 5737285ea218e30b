// Splits a text into letters as people see them: a vowel sign or the second half of an emoji never stands alone.

const lettersOf = (text: string): string[] => [...new Intl.Segmenter().segment(text)].map(({ segment }) => segment);

/** The first letters of a text in capitals, none of them cut in half. */
export const firstLetters = (text: string, count: number): string => lettersOf(text).slice(0, count).join('').toUpperCase();

/** The letters in the middle of a shop's QR code: "GM" for "Green Mill Grocery", "GR" for "Green". */
export function initialsOf(name: string): string {
  const [first = 'S', second] = name.trim().split(/\s+/).filter(Boolean);
  return second === undefined ? firstLetters(first, 2) : firstLetters(first, 1) + firstLetters(second, 1);
}
