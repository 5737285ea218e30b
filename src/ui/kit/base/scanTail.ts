// A scanner types a code faster than anybody, wherever the focus is. When something was typed by hand before, only the end that came in one
// burst is the code.

export interface ScanTail {
  /** A letter was typed; `at` in ms on the page's clock. True when it came too late to belong to the one before. */
  note(at: number): boolean;
  /** The end of the text that was scanned; empty when it was typed by hand. */
  of(text: string): string;
  /** Enter was pressed. True when the scanner did it, and no finger; what is typed next begins anew. */
  enter(at: number): boolean;
}

export const SCANNED_GAP_MS = 50; // scanners type a key every 1 to 30 ms, the fastest hands every 80
const SHORTEST = 4; // two keys that slip at once are no scan

const CODE = /^(?=.*\d)(?:[^\s\p{Ll}]{6,}|(?=.*\p{Lu})[^\s\p{Ll}]{4,})$/u;

/** Whether what was written in one burst is a code, and no amount. Words come as fast from a keyboard that completes them. */
export const isCode = (burst: string): boolean => CODE.test(burst);

export function createScanTail(shortest = SHORTEST): ScanTail {
  let length = 0;
  let last = Number.NEGATIVE_INFINITY;
  return Object.freeze<ScanTail>({
    note(at) {
      length = at - last <= SCANNED_GAP_MS ? length + 1 : 1;
      last = at;
      return length === 1;
    },
    of: (text) => (length >= shortest ? text.slice(-length) : ''),
    enter(at) {
      const isScanned = length >= shortest && at - last <= SCANNED_GAP_MS;
      last = Number.NEGATIVE_INFINITY;
      return isScanned;
    },
  });
}
