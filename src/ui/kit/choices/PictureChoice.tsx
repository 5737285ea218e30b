import { type ReactNode, useId } from 'react';
import { useGroupNaming } from '../fields/fieldContext.tsx';

export interface PictureChoiceProps<Value extends string> {
  readonly options: readonly { readonly value: Value; readonly text: string; readonly picture: ReactNode }[];
  readonly value: string;
  readonly onChange: (value: Value) => void;
  /** Outside of a field or a row of settings. */
  readonly label?: string;
}

/** One of a few looks, each drawn above its name. */
export function PictureChoice<Value extends string>({ options, value, onChange, label }: PictureChoiceProps<Value>) {
  const name = useId();
  return (
    <div className="looks" role="radiogroup" {...useGroupNaming(label)}>
      {options.map((option) => (
        <label key={option.value}>
          <input type="radio" name={name} checked={option.value === value} onChange={() => onChange(option.value)} />
          <i aria-hidden="true">{option.picture}</i>
          {option.text}
        </label>
      ))}
    </div>
  );
}
