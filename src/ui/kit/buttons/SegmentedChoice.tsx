import { Toggle } from '@base-ui/react/toggle';
import { ToggleGroup } from '@base-ui/react/toggle-group';
import type { ReactNode } from 'react';
import { classNames } from '../base/classNames.ts';

export interface SegmentedChoiceProps<Value extends string> {
  /** What is chosen here; read out. */
  readonly label: string;
  readonly value: Value;
  readonly onChange: (value: Value) => void;
  /** The chosen one is pressed once more: it may open what it was chosen for. */
  readonly onAgain?: (value: Value) => void;
  /** Two to five, all seen; with more, or long words, take a Select. */
  readonly options: readonly { readonly value: Value; readonly text: ReactNode; readonly disabled?: boolean }[];
  /** For a finger at the till. */
  readonly tall?: boolean;
  /** All the width there is, shared evenly. */
  readonly wide?: boolean;
  readonly disabled?: boolean;
}

export function SegmentedChoice<Value extends string>({
  label,
  value,
  onChange,
  onAgain,
  options,
  tall,
  wide,
  disabled = false,
}: SegmentedChoiceProps<Value>) {
  return (
    <ToggleGroup
      className={classNames('seg', tall && 'tall', wide && 'wide')}
      aria-label={label}
      disabled={disabled}
      value={[value]}
      onValueChange={([chosen]) => (chosen === undefined ? onAgain?.(value) : onChange(chosen))} // pressed again, the chosen one stays chosen
    >
      {options.map((option) => (
        <Toggle key={option.value} value={option.value} disabled={option.disabled ?? false}>
          {option.text}
        </Toggle>
      ))}
    </ToggleGroup>
  );
}
