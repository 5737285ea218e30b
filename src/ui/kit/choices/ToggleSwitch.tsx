import { useField } from '../fields/fieldContext.tsx';

export interface ToggleSwitchProps {
  readonly checked: boolean;
  readonly onChange: (checked: boolean) => void;
  readonly disabled?: boolean;
  /** Needed outside of a field or a settings row. */
  readonly label?: string;
}

/** Takes effect at once. In a form with a Save button, take a Checkbox. */
export function ToggleSwitch({ checked, onChange, disabled = false, label }: ToggleSwitchProps) {
  const field = useField();
  return (
    <button
      type="button"
      className="switch"
      role="switch"
      id={field?.id}
      aria-checked={checked}
      aria-label={label}
      aria-describedby={field?.hintId}
      disabled={disabled}
      onClick={() => onChange(!checked)}
    />
  );
}
