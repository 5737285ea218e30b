// Check digit of retail barcodes: weights 3 and 1 from the right, filled up to the next ten.

export function withCheckDigit(digits: string): string {
  const total = [...digits].reverse().reduce((sum, digit, index) => sum + Number(digit) * (index % 2 === 0 ? 3 : 1), 0);
  return digits + String((10 - (total % 10)) % 10);
}
