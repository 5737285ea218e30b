import type { ReactElement } from 'react';
import { Button, type ButtonProps } from '../buttons/Button.tsx';

export interface TenderButtonProps extends Omit<ButtonProps, 'children' | 'kind' | 'size' | 'className'> {
  readonly icon: ReactElement;
  readonly name: string;
  /** What is missing before this payment type can be used: "CUSTOMER REQ." */
  readonly needs?: string | undefined;
}

/** The button of a payment type. */
export function TenderButton({ icon, name, needs, ...rest }: TenderButtonProps) {
  return (
    <Button {...rest}>
      {icon}
      <span className="grow">
        {name}
        {needs && <small className="req">{needs}</small>}
      </span>
    </Button>
  );
}
