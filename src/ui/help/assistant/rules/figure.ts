const FIGURE = /^[-+−]?(?:[^\d\s]{1,4}\s?)?\d[\d,]*(?:\.\d+)?\s?[^\d\s]{0,3}$/u;

/** "₹48,960.75", "126" or "24.1%", which are drawn as figures; whatever else the server writes is text. */
export const isFigure = (words: string): boolean => FIGURE.test(words);
