import { Check } from 'lucide-react';
import type { ReactNode } from 'react';
import { classNames } from '../base/classNames.ts';

export interface PickRowProps {
  readonly checked: boolean;
  readonly onChange: (checked: boolean) => void;
  /** One of a group: choosing it lets go of the others. */
  readonly group?: string | undefined;
  readonly name: ReactNode;
  readonly help?: ReactNode;
  /** At its end: what it costs. */
  readonly children?: ReactNode;
}

/** Something that may go on the bill: all of the row is pressed. */
export function PickRow({ checked, onChange, group, name, help, children }: PickRowProps) {
  return (
    <label className={classNames('pickrow', checked && 'on')}>
      <input
        type={group === undefined ? 'checkbox' : 'radio'}
        name={group}
        checked={checked}
        onChange={(event) => onChange(event.target.checked)}
      />
      <span className={group === undefined ? 'box' : 'ring'}>{group === undefined && <Check />}</span>
      <span className="grow">
        {name}
        {help && <small>{help}</small>}
      </span>
      {children}
    </label>
  );
}
