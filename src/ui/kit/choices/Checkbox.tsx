import { Check } from 'lucide-react';
import type { ReactNode } from 'react';
import { classNames } from '../base/classNames.ts';

export interface CheckboxProps {
  readonly checked: boolean;
  readonly onChange: (checked: boolean) => void;
  /** For the checkbox of a whole list: some of the entries are checked. */
  readonly some?: boolean;
  readonly disabled?: boolean;
  /** When the label stands elsewhere, as in a row of a table. */
  readonly label?: string;
  readonly children?: ReactNode;
  /** A small line below the label. */
  readonly help?: ReactNode;
}

export function Checkbox({ checked, onChange, some = false, disabled = false, label, children, help }: CheckboxProps) {
  return (
    <label className="choice">
      <input
        type="checkbox"
        aria-label={label}
        ref={(box) => {
          if (box) box.indeterminate = some; // `indeterminate` can't be set by an attribute
        }}
        checked={checked}
        disabled={disabled}
        onChange={(event) => onChange(event.target.checked)}
      />
      <span className={classNames('box', some && 'some')}>
        <Check />
      </span>
      {children && (
        <span>
          {children}
          {help && <small>{help}</small>}
        </span>
      )}
    </label>
  );
}
