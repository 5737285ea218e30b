import type { ReactNode } from 'react';
import { Sheet } from '../../../frame/pages/Sheet.tsx';

export interface ChartFrameProps {
  readonly title: string;
  /** A Legend; one series needs none. */
  readonly legend?: ReactNode | undefined;
  readonly children: ReactNode;
}

/** A chart on a sheet of its own. Without rows there is no chart, and so no sheet. */
export function ChartFrame({ title, legend, children }: ChartFrameProps) {
  return (
    <Sheet title={title} end={legend}>
      {children}
    </Sheet>
  );
}
