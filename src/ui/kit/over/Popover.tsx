import { Popover as Base } from '@base-ui/react/popover';
import type { ReactElement, ReactNode } from 'react';
import { classNames } from '../base/classNames.ts';
import { useLayers } from '../base/layers.tsx';
import { useScannerUnheard } from './useScannerUnheard.tsx';

export interface PopoverProps {
  /** The key that opens it. */
  readonly trigger: ReactElement;
  /** Its name: shown above, or only read out with `quiet`. */
  readonly title: string;
  readonly quiet?: boolean;
  readonly children: ReactNode;
  /** When its owner has to close it, after a day was picked in it; else it opens and closes by itself. */
  readonly open?: boolean;
  readonly onOpenChange?: (open: boolean) => void;
  readonly align?: 'start' | 'center' | 'end';
  readonly className?: string;
}

const GAP = 6;

/** Explains, or holds a small choice. Nothing that is needed to go on. */
export function Popover({ trigger, title, quiet, children, open, onOpenChange, align = 'start', className }: PopoverProps) {
  const hearScanner = useScannerUnheard();
  return (
    <Base.Root {...(open !== undefined && { open })} onOpenChange={(next) => onOpenChange?.(next)}>
      <Base.Trigger render={trigger} />
      <Base.Portal container={useLayers()}>
        <Base.Positioner className="floats" sideOffset={GAP} align={align}>
          <Base.Popup
            className={classNames('pop', className ?? 'note')}
            aria-label={quiet ? title : undefined}
            onKeyDownCapture={hearScanner}
          >
            {!quiet && <Base.Title render={<b />}>{title}</Base.Title>}
            {children}
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  );
}
