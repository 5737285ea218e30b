// Spells out an amount as an Indian receipt does, so that nobody can add a digit later: in lakhs and crores, rupees and paise.

const UP_TO_19 = [
  ...['', 'One', 'Two', 'Three', 'Four', 'Five', 'Six', 'Seven', 'Eight', 'Nine', 'Ten', 'Eleven', 'Twelve', 'Thirteen'],
  ...['Fourteen', 'Fifteen', 'Sixteen', 'Seventeen', 'Eighteen', 'Nineteen'],
];
const TENS = ['', '', 'Twenty', 'Thirty', 'Forty', 'Fifty', 'Sixty', 'Seventy', 'Eighty', 'Ninety'];

const wordsBelow100 = (number: number) =>
  number < 20 ? UP_TO_19[number] : `${TENS[Math.floor(number / 10)]} ${UP_TO_19[number % 10]}`.trim();

/** Empty for 0. */
function wordsOf(number: number): string {
  const words = [
    [Math.floor(number / 10_000_000), 'Crore'] as const,
    [Math.floor(number / 100_000) % 100, 'Lakh'] as const,
    [Math.floor(number / 1000) % 100, 'Thousand'] as const,
    [Math.floor(number / 100) % 10, 'Hundred'] as const,
  ].flatMap(([count, unit]) => (count > 0 ? [wordsOf(count), unit] : []));
  const rest = number % 100;
  if (rest > 0) words.push(...(words.length > 0 ? ['and'] : []), wordsBelow100(rest) ?? '');
  return words.join(' ');
}

export function amountInWords(amount: number): string {
  const inPaise = Math.round(Number((Math.abs(amount) * 100).toPrecision(15)));
  const [rupees, paise] = [Math.floor(inPaise / 100), inPaise % 100];
  return `Rupees ${wordsOf(rupees) || 'Zero'}${paise > 0 ? ` and ${wordsOf(paise)} Paise` : ''} only`;
}
