// Run inside the documents that are printed: in a page's own print window, and in a hidden document to measure it. They travel as text, so
// they use nothing from outside themselves.

export interface AskedPrint {
  readonly title: string;
  /** The whole document as it stood when the page asked. */
  readonly html: string;
}

/** Takes the place of the window's own print box, and settles when the page calls it. */
export function nextPrint(): Promise<AskedPrint> {
  return new Promise((asked) => {
    window.print = () => asked({ title: document.title, html: document.documentElement?.outerHTML ?? '' });
  });
}

/** For a page's own window that goes to the print box as it stands. Settles once the faces that it needs are there. */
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

/** In CSS pixels, with all letters in. The root's own scroll height would be the window's for every receipt that is shorter. */
export async function contentHeight(): Promise<number> {
  void document.documentElement?.offsetHeight; // only a layout asks for the faces
  await document.fonts.ready;
  return Math.ceil(Math.max(document.documentElement?.offsetHeight ?? 0, document.body?.scrollHeight ?? 0));
}
