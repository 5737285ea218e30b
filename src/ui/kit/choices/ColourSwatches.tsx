import { Check } from 'lucide-react';
import { type CSSProperties, useId } from 'react';
import { useGroupNaming } from '../fields/fieldContext.tsx';

export interface ColourSwatchesProps<Value extends string> {
  readonly colours: readonly { readonly value: Value; readonly colour: string; readonly name: string }[];
  readonly value: Value | null;
  readonly onChange: (value: Value) => void;
  /** Outside of a field. */
  readonly label?: string;
  readonly disabled?: boolean;
}

/** The colour of goods or of a printed code. */
export function ColourSwatches<Value extends string>({
  colours,
  value,
  onChange,
  label,
  disabled = false,
}: ColourSwatchesProps<Value>) {
  const group = useId();
  return (
    <div className="swatches" role="radiogroup" {...useGroupNaming(label)}>
      {colours.map(({ value: own, colour, name }) => {
        const style: CSSProperties & Record<'--c', string> = { '--c': colour };
        return (
          <label key={own} title={name} style={style}>
            <input
              type="radio"
              name={group}
              aria-label={name}
              checked={own === value}
              disabled={disabled}
              onChange={() => onChange(own)}
            />
            <Check />
          </label>
        );
      })}
    </div>
  );
}
