// Keyboards of many languages type digits of their own script. The till turns them into 0 to 9 before it counts, dials or checks codes.

const DIGIT_ZEROS = [0x0660, 0x06f0, 0x0966, 0x09e6, 0x0a66, 0x0ae6, 0x0b66, 0x0be6, 0x0c66, 0x0ce6, 0x0d66, 0x0e50, 0xff10];

/** The text with every digit as 0 to 9; all else stays as it is. */
export function plainDigits(text: string): string {
  return text.replace(/(?![0-9])\p{Nd}/gu, (digit) => {
    const code = digit.codePointAt(0) ?? 0;
    const zero = DIGIT_ZEROS.find((first) => code >= first && code <= first + 9);
    return zero === undefined ? digit : String(code - zero);
  });
}

/** The digits of a text, for fields that accept nothing else. */
export const typedDigitsOf = (text: string): string => plainDigits(text).replace(/[^0-9]/g, '');
