import { CreditCard } from 'lucide-react';
import { Button, type ButtonProps } from '../buttons/Button.tsx';
import { MoneyFigure } from '../data/MoneyFigure.tsx';

export interface PayButtonProps extends Omit<ButtonProps, 'children' | 'kind' | 'size' | 'className'> {
  readonly text: string;
  /** What will be paid; left out while there is nothing to pay. */
  readonly amount?: string | undefined;
}

export function PayButton({ text, amount, ...rest }: PayButtonProps) {
  return (
    <Button {...rest} kind="next" className="pay">
      <CreditCard />
      <span className="does">{text}</span>
      {amount === undefined ? <span className="grow" /> : <MoneyFigure amount={amount} inButton />}
    </Button>
  );
}
