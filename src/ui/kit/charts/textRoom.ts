// How much room the words in a chart need. A picture's text neither wraps nor gets dots by itself, and to measure hundreds of names on
// the page takes longer than to draw the chart.

const SIZE_PX = 12;

/** A little more than the till's face takes, in em. */
function letterWidth(letter: string): number {
  if (/\p{M}|\p{Cf}/u.test(letter)) return 0.12; // stands over or under its letter, or is not seen
  if (/[\s.,:;'’|!ijlI()[\]\-/]/.test(letter)) return 0.32;
  if (/[MW@%₹—…]/.test(letter)) return 0.84;
  if (letter < '\u0900') return 0.58; // Latin, Cyrillic, Arabic
  return letter < '\u2e80' ? 0.78 : 1; // letters of India; Chinese
}

export const textWidth = (text: string): number => SIZE_PX * [...text].reduce((width, letter) => width + letterWidth(letter), 0);

export const widest = (texts: readonly string[]): number => texts.reduce((width, text) => Math.max(width, textWidth(text)), 0);

/** The text, or as much of it as there is room for. Whole it stands in the tooltip. */
export function cutTo(room: number, text: string): string {
  if (textWidth(text) <= room) return text;
  const letters = [...new Intl.Segmenter().segment(text)].map(({ segment }) => segment); // no letter loses its vowel sign
  let width = textWidth('…');
  const kept = letters.findIndex((letter) => {
    width += textWidth(letter);
    return width > room;
  });
  return `${letters.slice(0, Math.max(kept, 1)).join('').trimEnd()}…`;
}
