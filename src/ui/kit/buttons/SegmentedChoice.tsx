import { Toggle } from '@base-ui/react/toggle';
import { ToggleGroup } from '@base-ui/react/toggle-group';
import type { ReactNode } from 'react';
import { classNames } from '../base/classNames.ts';

export interface SegmentedChoiceProps<Value extends string> {
  /** What is being chosen, for screen readers. */
  readonly label: string;
  readonly value: Value;
  readonly onChange: (value: Value) => void;
  /** Called when the chosen option is pressed again, which may open something. */
  readonly onAgain?: (value: Value) => void;
  /** Two to five options, all visible; for more options or long texts use a Select. */
  readonly options: readonly { readonly value: Value; readonly text: ReactNode; readonly disabled?: boolean }[];
  /** For a finger at the till. */
  readonly tall?: boolean;
  /** Takes the full width and shares it evenly. */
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
      onValueChange={([chosen]) => (chosen === undefined ? onAgain?.(value) : onChange(chosen))} // pressing the chosen option again keeps it
    >
      {options.map((option) => (
        <Toggle key={option.value} value={option.value} disabled={option.disabled ?? false}>
          {option.text}
        </Toggle>
      ))}
    </ToggleGroup>
  );
}
