import { Lock } from 'lucide-react';
import type { ReactNode } from 'react';
import { ErrorAlert } from '../says/ErrorAlert.tsx';

export interface ReadOnlyProps {
  /** False: this user may change what is inside. */
  readonly on: boolean;
  /** Says so in one line, above. */
  readonly note: string;
  readonly children: ReactNode;
}

/** Settings that this user may see, but not change. */
export function ReadOnly({ on, note, children }: ReadOnlyProps) {
  return (
    <>
      {on && (
        <ErrorAlert kind="info" icon={<Lock />}>
          {note}
        </ErrorAlert>
      )}
      <fieldset className="read-only" disabled={on}>
        {children}
      </fieldset>
    </>
  );
}
