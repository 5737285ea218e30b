import { Check } from 'lucide-react';
import { type ReactNode, useId } from 'react';
import { FieldContext } from '../fields/fieldContext.tsx';

export interface SettingsRowProps {
  readonly label: ReactNode;
  readonly helpText?: ReactNode;
  /** "Saved", for as long as the screen says it. */
  readonly saved?: string | false | undefined;
  /** Before the control: an explanation to open, or a number that goes with a switch. */
  readonly beside?: ReactNode;
  /** One control. */
  readonly children: ReactNode;
}

/** A row with the name of the setting at the start and the control at the end. */
export function SettingsRow({ label, helpText, saved, beside, children }: SettingsRowProps) {
  const id = useId();
  const labelId = `${id}-label`;
  const hintId = helpText ? `${id}-help` : undefined;
  return (
    <div className="sline">
      <span className="grow">
        <label htmlFor={id} id={labelId}>
          {label}
        </label>
        {helpText && <small id={hintId}>{helpText}</small>}
      </span>
      <span className="saved" role="status">
        {saved && (
          <>
            <Check />
            {saved}
          </>
        )}
      </span>
      {beside}
      <FieldContext value={{ id, labelId, hintId, wrong: false, sign: false, must: false }}>{children}</FieldContext>
    </div>
  );
}
