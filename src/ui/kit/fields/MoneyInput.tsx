import { NumberInput, type NumberInputProps } from './NumberInput.tsx';

export interface MoneyInputProps extends Omit<NumberInputProps, 'before' | 'unit' | 'whole'> {
  /** As it stands before amounts: "₹", "KWD". */
  readonly currency: string;
}

export function MoneyInput({ currency, ...rest }: MoneyInputProps) {
  return <NumberInput {...rest} whole={rest.step === 1} before={<span className="pre">{currency}</span>} />;
}
