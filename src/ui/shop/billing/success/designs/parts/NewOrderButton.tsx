import type { ReactNode } from 'react';
import { Button } from '../../../../../kit/buttons/Button.tsx';

export interface NewOrderButtonProps {
  readonly text: string;
  /** Tells that Enter does the same. */
  readonly hint: ReactNode;
  readonly onNewOrder: () => void;
}

export function NewOrderButton({ text, hint, onNewOrder }: NewOrderButtonProps) {
  return (
    <div className="wayOn">
      <Button kind="next" className="pay" onClick={onNewOrder}>
        <span className="does">{text}</span>
        <span className="grow" />
        <small>{hint}</small>
      </Button>
    </div>
  );
}
