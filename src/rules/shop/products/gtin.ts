// The number under the barcode of packed goods. Its last digit is computed from the others, so a mistyped or misread digit is
// noticed at once. Shops also print codes of their own, so a code of another length or with letters is never doubted.

const GTIN = /^(?:\d{8}|\d{12,14})$/;

/** `digits`: the code without its last digit. */
export function gtinCheckDigit(digits: string): number {
  const sum = [...digits].reverse().reduce((total, digit, place) => total + Number(digit) * (place % 2 === 0 ? 3 : 1), 0);
  return (10 - (sum % 10)) % 10;
}

const hasRightEnd = (code: string) => gtinCheckDigit(code.slice(0, -1)) === Number(code.at(-1));

export function isValidGtin(barcode: string): boolean {
  const code = barcode.trim();
  return GTIN.test(code) && hasRightEnd(code);
}

export function hasWrongCheckDigit(barcode: string): boolean {
  const code = barcode.trim();
  return GTIN.test(code) && !hasRightEnd(code);
}
