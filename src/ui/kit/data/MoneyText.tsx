import { Money } from './Money.tsx';

export interface MoneyTextProps {
  /** The sentence, such as "₹48.00 per kg". */
  readonly text: string;
  /** The amount exactly as the sentence contains it. */
  readonly amount: string;
}

/** A sentence whose amount is drawn as all amounts are, with commas between its digits. */
export function MoneyText({ text, amount }: MoneyTextProps) {
  const at = text.indexOf(amount);
  if (at < 0) return text;
  return (
    <>
      {text.slice(0, at)}
      <Money amount={amount} />
      {text.slice(at + amount.length)}
    </>
  );
}
