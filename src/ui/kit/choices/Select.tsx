import { Select as Base } from '@base-ui/react/select';
import { Check, ChevronDown } from 'lucide-react';
import type { ReactElement } from 'react';
import { classNames } from '../base/classNames.ts';
import { useLayers } from '../base/layers.tsx';
import type { FieldSize } from '../fields/FieldBox.tsx';
import { useField, useInputNaming } from '../fields/fieldContext.tsx';

export interface Choice<Value extends string> {
  readonly value: Value;
  readonly text: string;
  readonly icon?: ReactElement;
  readonly disabled?: boolean;
}

export interface SelectProps<Value extends string> {
  /** Up to a dozen; with more take a SearchableSelect. */
  readonly options: readonly Choice<Value>[];
  /** Null while nothing is chosen. */
  readonly value: Value | null;
  readonly onChange: (value: Value) => void;
  readonly placeholder?: string;
  /** The icon before the chosen option. */
  readonly icon?: ReactElement;
  /** Needed outside of a field. */
  readonly label?: string;
  /** `plain` has no box: it stands in a heading. */
  readonly size?: FieldSize | 'plain';
  readonly disabled?: boolean;
}

const GAP = 4;

export function Select<Value extends string>({
  options,
  value,
  onChange,
  placeholder,
  icon,
  label,
  size = 'form',
  disabled = false,
}: SelectProps<Value>) {
  const field = useField();
  const chosen = options.find((option) => option.value === value);
  const box = size === 'plain' ? 'flat plain' : classNames('field', size !== 'till' && size, field?.wrong && 'error');
  return (
    <Base.Root
      value={value}
      onValueChange={(next, { reason }) => {
        if (next !== null && reason === 'item-press') onChange(next); // typing at the closed list, or a scan, would choose too
      }}
      disabled={disabled}
    >
      <Base.Trigger
        className={box}
        {...useInputNaming()}
        aria-label={label}
        aria-labelledby={label === undefined ? field?.labelId : undefined}
      >
        {icon ?? chosen?.icon}
        <span className={classNames('val cut', !chosen && 'muted')} dir="auto">
          {chosen?.text ?? placeholder}
        </span>
        <ChevronDown />
      </Base.Trigger>
      <Base.Portal container={useLayers()}>
        <Base.Positioner className="floats" alignItemWithTrigger={false} align="start" sideOffset={GAP}>
          <Base.Popup className="pop drop">
            <Base.List>
              {options.map((option) => (
                <Base.Item key={option.value} className="opt" value={option.value} label={option.text} disabled={option.disabled}>
                  {option.icon}
                  <Base.ItemText className="grow">{option.text}</Base.ItemText>
                  <Base.ItemIndicator render={<Check />} />
                </Base.Item>
              ))}
            </Base.List>
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  );
}
