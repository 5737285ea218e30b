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
  /** Needed outside of a field. */
  readonly label?: string;
  /** For options without a sentence of explanation, which need no cards. */
  readonly plain?: boolean;
}

/** Chooses one of a few options, each with a sentence that explains it. */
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
