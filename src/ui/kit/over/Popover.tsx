import { Popover as Base } from '@base-ui/react/popover';
import { type ReactElement, type ReactNode, useRef } from 'react';
import { classNames } from '../base/classNames.ts';
import { useLayers } from '../base/layers.tsx';

export interface PopoverProps {
  /** The button that opens it. */
  readonly trigger: ReactElement;
  /** Its name: shown above, or only read out with `quiet`. */
  readonly title: string;
  readonly quiet?: boolean;
  /** What is marked `data-first` gets the focus, as the day in a calendar; else the first that can. */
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
  const popup = useRef<HTMLDivElement>(null);
  return (
    <Base.Root {...(open !== undefined && { open })} onOpenChange={(next) => onOpenChange?.(next)}>
      <Base.Trigger render={trigger} />
      <Base.Portal container={useLayers()}>
        <Base.Positioner className="floats" sideOffset={GAP} align={align}>
          <Base.Popup
            ref={popup}
            initialFocus={() => popup.current?.querySelector<HTMLElement>('[data-first]') ?? true}
            className={classNames('pop', className ?? 'note')}
            aria-label={quiet ? title : undefined}
          >
            {!quiet && <Base.Title render={<b />}>{title}</Base.Title>}
            {children}
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  );
}
