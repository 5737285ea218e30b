import { Popover as Base } from '@base-ui/react/popover';
import { type ReactElement, type ReactNode, useRef } from 'react';
import { classNames } from '../base/classNames.ts';
import { useLayers } from '../base/layers.tsx';

export interface PopoverProps {
  readonly trigger: ReactElement;
  /** The name of the popover, shown above the content; with `quiet` only screen readers get it. */
  readonly title: string;
  readonly quiet?: boolean;
  /** The element marked with `data-first` gets the focus, such as the current day of a calendar; by default the first one that can. */
  readonly children: ReactNode;
  /** For callers that close it themselves, for example after a day was picked; otherwise it opens and closes by itself. */
  readonly open?: boolean;
  readonly onOpenChange?: (open: boolean) => void;
  readonly align?: 'start' | 'center' | 'end';
  readonly className?: string;
}

const GAP = 6;

/** Holds an explanation or a small choice, but nothing that the user needs to go on. */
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
