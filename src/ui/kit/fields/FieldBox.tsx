import { CircleAlert } from 'lucide-react';
import type { MouseEvent, ReactNode } from 'react';
import { classNames } from '../base/classNames.ts';
import { useField } from './fieldContext.tsx';

/** 48 px at the till, 40 in forms, 32 in tool bars. */
export type FieldSize = 'till' | 'form' | 'row';

export interface FieldBoxProps {
  readonly size?: FieldSize | undefined;
  readonly className?: string | false | undefined;
  readonly children: ReactNode;
}

/** The recessed box around text fields. */
export function FieldBox({ size = 'form', className, children }: FieldBoxProps) {
  const field = useField();
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a tap beside the text focuses the field, which keys reach anyway
    <div className={classNames('field', size !== 'till' && size, className)} data-uncovered="whole" onMouseDown={toInput}>
      {children}
      {field?.sign && <CircleAlert className="bad" />}
    </div>
  );
}

function toInput(event: MouseEvent<HTMLElement>) {
  const { target, currentTarget } = event;
  const within = target instanceof Element && currentTarget.contains(target); // events of a list that belongs to the field arrive here too
  if (!within || target.closest('input, textarea, button')) return;
  event.preventDefault(); // or the press would take the focus away again
  currentTarget.querySelector<HTMLElement>('input, textarea')?.focus();
}
