/** Codes of online orders are read out, typed and pasted: letter case, blanks and dashes don't count. */
export function normalizeOrderCode(code: unknown): string {
  return String(code ?? '')
    .toUpperCase()
    .replace(/[\s\-–—_]+/g, '');
}
