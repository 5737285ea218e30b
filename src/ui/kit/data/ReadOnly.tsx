import { Lock } from 'lucide-react';
import type { ReactNode } from 'react';
import { ErrorAlert } from '../says/ErrorAlert.tsx';

export interface ReadOnlyProps {
  /** False when the user may change the settings inside. */
  readonly on: boolean;
  /** The line above that says so. */
  readonly note: string;
  /** Stands between the note and the settings, and stays usable. */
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
