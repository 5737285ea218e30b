const FIGURE = /^[-+−]?(?:[^\d\s]{1,4}\s?)?\d[\d,]*(?:\.\d+)?\s?[^\d\s]{0,3}$/u;

/** True for amounts, counts and shares such as "₹48,960.75", "126" or "24.1%", which are drawn as figures; everything else is text. */
export const isFigure = (words: string): boolean => FIGURE.test(words);
