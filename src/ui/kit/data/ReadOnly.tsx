import { Lock } from 'lucide-react';
import type { ReactNode } from 'react';
import { ErrorAlert } from '../says/ErrorAlert.tsx';

export interface ReadOnlyProps {
  /** False: this user may change what is inside. */
  readonly on: boolean;
  /** Says so in one line, above. */
  readonly note: string;
  /** Between the two; alive even when the rest is not. */
  readonly notice?: ReactNode;
  readonly children: ReactNode;
}

/** Settings that this user may see, but not change. */
export function ReadOnly({ on, note, notice, children }: ReadOnlyProps) {
  return (
    <>
      {on && (
        <ErrorAlert kind="info" icon={<Lock />}>
          {note}
        </ErrorAlert>
      )}
      {notice}
      <fieldset className="read-only" disabled={on}>
        {children}
      </fieldset>
    </>
  );
}
