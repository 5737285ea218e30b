import { Info } from 'lucide-react';
import type { ReactNode } from 'react';
import { Button } from '../../kit/buttons/Button.tsx';
import { Popover } from '../../kit/over/Popover.tsx';

/** The full explanation of a setting, opened on demand: most users know the settings, and long texts would hide the switches. */
export function More({ about, children }: { readonly about: string; readonly children: ReactNode }) {
  return (
    <Popover
      title={about}
      align="end"
      trigger={
        <Button kind="text" size="row" className="more" aria-label={about}>
          <Info />
        </Button>
      }
    >
      <p>{children}</p>
    </Popover>
  );
}
