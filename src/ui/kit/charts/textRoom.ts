// How much room the words in a chart need. A picture's text neither wraps nor gets dots by itself, and to measure hundreds of names on
// the page takes longer than to draw the chart.

const SIZE_PX = 12;

/** As the till's faces draw them, in em; rather too much than too little. */
function letterWidth(letter: string): number {
  if (/\p{Mn}|\p{Cf}/u.test(letter)) return 0; // stands over or under its letter, or is not seen
  if (/\p{Mc}/u.test(letter)) return 0.32; // a vowel sign beside its letter
  if (/[\s.,:;'’|!ijlI()[\]\-/]/.test(letter)) return 0.34;
  if (/[MW@%—…]/.test(letter)) return 0.93;
  if (/\p{Lu}/u.test(letter)) return 0.66;
  if (/[\u0600-\u06ff]/.test(letter)) return 0.48; // Arabic letters hold hands
  if (letter < '\u0900') return 0.57;
  if (/[\u0b80-\u0bff\u0d00-\u0d7f]/.test(letter)) return 0.98; // Tamil, Malayalam
  return letter < '\u2e80' ? 0.74 : 1; // other letters of India; Chinese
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
