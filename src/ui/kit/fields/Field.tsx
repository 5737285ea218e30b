import { CircleAlert, TriangleAlert } from 'lucide-react';
import { type ReactNode, useId } from 'react';
import { classNames } from '../base/classNames.ts';
import { FieldContext } from './fieldContext.tsx';

export interface FieldProps {
  /** A star at the end marks the field as required, like `must`. */
  readonly label: string;
  readonly must?: boolean;
  /** The line below the control. An empty text reserves the line, so that nothing moves when an error appears. */
  readonly help?: ReactNode;
  /** Replaces the help text; `true` only marks the field, when the reason is shown above the form. */
  readonly error?: string | boolean | null | undefined;
  /** A warning to check the value. It never blocks saving. */
  readonly doubt?: ReactNode;
  readonly className?: string | undefined;
  /** One control. */
  readonly children: ReactNode;
}

/** A control with its label above and its help or error below. */
export function Field({ label, must = false, help, error, doubt, className, children }: FieldProps) {
  const id = useId();
  const text = label.replace(/\s*\*$/, '');
  const starred = must || text !== label;
  const wrong = Boolean(error);
  const reason = typeof error === 'string' && error !== '' ? error : null;
  const hint = reason ?? (doubt || help);
  const hintId = hint === undefined || hint === null ? undefined : `${id}-hint`;
  const state = { id, labelId: `${id}-label`, hintId, wrong, sign: wrong && reason === null, must: starred };

  return (
    <div className={classNames('fld', wrong ? 'error' : doubt ? 'check' : null, className)}>
      <label htmlFor={id} id={state.labelId}>
        {text}
        {starred && (
          <span className="must" aria-hidden="true">
            {' *'}
          </span>
        )}
      </label>
      <FieldContext value={state}>{children}</FieldContext>
      {hintId && (
        <p className="hint" id={hintId}>
          {reason ? <CircleAlert /> : doubt && <TriangleAlert />}
          <span>{hint}</span>
        </p>
      )}
    </div>
  );
}
