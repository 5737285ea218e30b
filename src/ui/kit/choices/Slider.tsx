import { useInputNaming } from '../fields/fieldContext.tsx';

export interface SliderProps {
  readonly value: number;
  readonly onChange: (value: number) => void;
  readonly min: number;
  readonly max: number;
  readonly step: number;
  /** The value as it is read: "1.2x". */
  readonly text: string;
  readonly disabled?: boolean;
  /** Needed outside of a field or a settings row. */
  readonly label?: string;
}

/** For values that are judged by eye. Use a text field when people know the number. */
export function Slider({ value, onChange, text, label, ...range }: SliderProps) {
  return (
    <span className="slider">
      <input
        type="range"
        {...useInputNaming()}
        {...range}
        aria-label={label}
        aria-valuetext={text}
        value={value}
        onChange={(event) => onChange(event.target.valueAsNumber)}
      />
      <span className="num">{text}</span>
    </span>
  );
}
