import { Info } from 'lucide-react';
import type { ReactNode } from 'react';
import { Button } from '../../kit/buttons/Button.tsx';
import { Popover } from '../../kit/over/Popover.tsx';

/** What a setting does in full, for whoever asks: most know it, and a page of paragraphs hides its switches. */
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
