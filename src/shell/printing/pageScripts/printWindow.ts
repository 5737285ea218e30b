// Functions that run inside the documents that are printed: in a page's own print window, and in a hidden document to measure it.
// They are sent there as text, so they use nothing outside themselves.

export interface AskedPrint {
  readonly title: string;
  /** The whole document as it stood when the page asked. */
  readonly html: string;
}

/** Replaces the window's print function; settles when the page calls it. */
export function nextPrint(): Promise<AskedPrint> {
  return new Promise((asked) => {
    window.print = () => asked({ title: document.title, html: document.documentElement?.outerHTML ?? '' });
  });
}

/** Adds the program's fonts to a page's own window before the print box opens. Settles once the needed ones are loaded. */
export async function bringLetters(
  family: string,
  faces: string,
  withOwnLetters: (css: string, family: string) => string,
): Promise<void> {
  for (const style of document.querySelectorAll('style')) style.textContent = withOwnLetters(style.textContent, family);
  for (const element of document.querySelectorAll('[style]')) {
    element.setAttribute('style', withOwnLetters(element.getAttribute('style') ?? '', family));
  }
  const style = document.createElement('style');
  style.textContent = `${faces}html{font-family:${family},serif}`;
  document.head.prepend(style);
  void document.documentElement.offsetHeight;
  await document.fonts.ready;
}

/**
 * In CSS pixels, measured once all fonts are loaded. The scroll height of the root is not used: for a short receipt,
 * it is the height of the window.
 */
export async function contentHeight(): Promise<number> {
  void document.documentElement?.offsetHeight; // fonts load only when a layout needs them
  await document.fonts.ready;
  return Math.ceil(Math.max(document.documentElement?.offsetHeight ?? 0, document.body?.scrollHeight ?? 0));
}
