import type { ReactNode } from 'react';

export interface ToolbarProps {
  /** How many rows, filters, export. */
  readonly children: ReactNode;
  /** Search and choices, at the other end. */
  readonly end?: ReactNode;
}

export function Toolbar({ children, end }: ToolbarProps) {
  return (
    <div className="toolbar">
      {children}
      {end && (
        <>
          <span className="grow" />
          {end}
        </>
      )}
    </div>
  );
}
