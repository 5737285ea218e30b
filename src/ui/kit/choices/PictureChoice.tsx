import { type ReactNode, useId } from 'react';
import { useGroupNaming } from '../fields/fieldContext.tsx';

export interface PictureOption<Value extends string> {
  readonly value: Value;
  readonly text: string;
  /** A small line below the name. */
  readonly help?: string;
  readonly picture: ReactNode;
}

export interface PictureChoiceProps<Value extends string> {
  readonly options: readonly PictureOption<Value>[];
  readonly value: string;
  readonly onChange: (value: Value) => void;
  /** Needed outside of a field or a settings row. */
  readonly label?: string;
}

/** Chooses one of a few looks, each drawn above its name. */
export function PictureChoice<Value extends string>({ options, value, onChange, label }: PictureChoiceProps<Value>) {
  const name = useId();
  return (
    <div className="looks" role="radiogroup" {...useGroupNaming(label)}>
      {options.map((option) => (
        <label key={option.value}>
          <input type="radio" name={name} checked={option.value === value} onChange={() => onChange(option.value)} />
          <i aria-hidden="true">{option.picture}</i>
          {option.text}
          {option.help && <small>{option.help}</small>}
        </label>
      ))}
    </div>
  );
}
