// Estimates the width of the texts in a chart. SVG text neither wraps nor cuts itself off, and measuring hundreds of names on the page
// takes longer than drawing the chart.

const SIZE_PX = 12;

/** The width in em in the till's fonts, rather too large than too small. */
function letterWidth(letter: string): number {
  if (/\p{Mn}|\p{Cf}/u.test(letter)) return 0; // combined with another letter, or invisible
  if (/\p{Mc}/u.test(letter)) return 0.32; // a vowel sign beside its letter
  if (/[\s.,:;'’|!ijlI()[\]\-/]/.test(letter)) return 0.34;
  if (/[MW@%—…]/.test(letter)) return 0.93;
  if (/\p{Lu}/u.test(letter)) return 0.66;
  if (/[\u0600-\u06ff]/.test(letter)) return 0.48; // joined Arabic letters are narrow
  if (letter < '\u0900') return 0.57;
  if (/[\u0b80-\u0bff\u0d00-\u0d7f]/.test(letter)) return 0.98; // Tamil, Malayalam
  return letter < '\u2e80' ? 0.74 : 1; // other letters of India; Chinese
}

export const textWidth = (text: string): number => SIZE_PX * [...text].reduce((width, letter) => width + letterWidth(letter), 0);

export const widest = (texts: readonly string[]): number => texts.reduce((width, text) => Math.max(width, textWidth(text)), 0);

/** The text, cut off when there is no room for all of it. The tooltip shows the full text. */
export function cutTo(room: number, text: string): string {
  if (textWidth(text) <= room) return text;
  const letters = [...new Intl.Segmenter().segment(text)].map(({ segment }) => segment); // keeps each letter together with its vowel sign
  let width = textWidth('…');
  const kept = letters.findIndex((letter) => {
    width += textWidth(letter);
    return width > room;
  });
  return `${letters.slice(0, Math.max(kept, 1)).join('').trimEnd()}…`;
}
