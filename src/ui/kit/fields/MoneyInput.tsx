import { NumberInput, type NumberInputProps } from './NumberInput.tsx';

export interface MoneyInputProps extends Omit<NumberInputProps, 'before' | 'unit' | 'kind'> {
  /** As it stands before amounts: "₹", "KWD". */
  readonly currency: string;
}

export function MoneyInput({ currency, ...rest }: MoneyInputProps) {
  return <NumberInput {...rest} kind="money" before={<span className="pre">{currency}</span>} />;
}
