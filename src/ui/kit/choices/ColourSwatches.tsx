import { Check, Plus } from 'lucide-react';
import { type CSSProperties, useId } from 'react';
import { useGroupNaming } from '../fields/fieldContext.tsx';

export interface ColourSwatchesProps<Value extends string> {
  /** `colour` is any CSS background. */
  readonly colours: readonly { readonly value: Value; readonly colour: string; readonly name: string }[];
  /** Null when none of them is chosen. */
  readonly value: Value | null;
  readonly onChange: (value: Value) => void;
  /** An extra swatch for a colour that the user picks freely. */
  readonly own?: OwnColour;
  /** Needed outside of a field. */
  readonly label?: string;
  readonly disabled?: boolean;
}

export interface OwnColour {
  readonly name: string;
  /** "#1f7a4d"; null while another one is chosen. */
  readonly colour: string | null;
  /** The colour with which the picker opens. */
  readonly start: string;
  readonly onChange: (colour: string) => void;
}

/** Chooses the colour of a product or of a printed code. */
export function ColourSwatches<Value extends string>({
  colours,
  value,
  onChange,
  own,
  label,
  disabled = false,
}: ColourSwatchesProps<Value>) {
  const group = useId();
  return (
    <div className="swatches" role="radiogroup" {...useGroupNaming(label)}>
      {colours.map((one) => (
        <label key={one.value} {...swatch(one.name, one.colour)}>
          <input
            type="radio"
            name={group}
            aria-label={one.name}
            checked={one.value === value}
            disabled={disabled}
            onChange={() => onChange(one.value)}
          />
          <Check />
        </label>
      ))}
      {own && (
        <label className={own.colour ? 'own on' : 'own'} {...swatch(own.name, own.colour ?? 'var(--paper)')}>
          <input
            type="color"
            aria-label={own.name}
            value={own.colour ?? own.start}
            disabled={disabled}
            onChange={(event) => own.onChange(event.target.value.toLowerCase())}
          />
          {own.colour ? <Check /> : <Plus />}
        </label>
      )}
    </div>
  );
}

function swatch(title: string, colour: string): { title: string; style: CSSProperties & Record<'--c', string> } {
  return { title, style: { '--c': colour } };
}
