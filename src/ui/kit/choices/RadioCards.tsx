import { type ReactNode, useId } from 'react';
import { useGroupNaming } from '../fields/fieldContext.tsx';

export interface RadioCardsProps<Value extends string> {
  readonly options: readonly {
    readonly value: Value;
    readonly text: ReactNode;
    readonly help?: ReactNode;
    readonly disabled?: boolean;
  }[];
  readonly value: Value | null;
  readonly onChange: (value: Value) => void;
  /** Outside of a field. */
  readonly label?: string;
  /** Words alone need no cards. */
  readonly plain?: boolean;
}

/** One of a few, each with a sentence that says what it means. */
export function RadioCards<Value extends string>({ options, value, onChange, label, plain }: RadioCardsProps<Value>) {
  const name = useId();
  return (
    <div className={plain ? 'choices' : 'rcards'} role="radiogroup" {...useGroupNaming(label)}>
      {options.map((option) => (
        <label key={option.value} className={plain ? 'choice' : 'rcard'}>
          <input
            type="radio"
            name={name}
            checked={option.value === value}
            disabled={option.disabled}
            onChange={() => onChange(option.value)}
          />
          <span className="ring" />
          <span>
            {option.text}
            {option.help && <small>{option.help}</small>}
          </span>
        </label>
      ))}
    </div>
  );
}
