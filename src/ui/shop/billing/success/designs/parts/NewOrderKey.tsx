import type { ReactNode } from 'react';
import { Button } from '../../../../../kit/keys/Button.tsx';

export interface NewOrderKeyProps {
  readonly text: string;
  /** That Enter does the same. */
  readonly hint: ReactNode;
  readonly onNewOrder: () => void;
}

export function NewOrderKey({ text, hint, onNewOrder }: NewOrderKeyProps) {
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
