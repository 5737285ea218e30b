import { Check } from 'lucide-react';
import type { ReactNode } from 'react';
import { classNames } from '../base/classNames.ts';

export interface PickRowProps {
  readonly checked: boolean;
  readonly onChange: (checked: boolean) => void;
  /** The name of a group in which only one row can be chosen. */
  readonly group?: string | undefined;
  readonly name: ReactNode;
  readonly help?: ReactNode;
  /** The price, at the end of the row. */
  readonly children?: ReactNode;
}

/** A row with something that can be added to the bill; a click anywhere on the row chooses it. */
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
