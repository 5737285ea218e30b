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

/** In CSS pixels. The root's own scroll height would be the window's for every receipt that is shorter. */
export function contentHeight(): number {
  return Math.ceil(Math.max(document.documentElement?.offsetHeight ?? 0, document.body?.scrollHeight ?? 0));
}
