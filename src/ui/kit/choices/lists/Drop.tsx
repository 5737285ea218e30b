// The part that opens below a field, such as a searchable list or a calendar. It is attached to the whole box, not to the button inside.

import { Popover } from '@base-ui/react/popover';
import { type ReactElement, type ReactNode, useRef } from 'react';
import { classNames } from '../../base/classNames.ts';
import { useLayers } from '../../base/layers.tsx';
import { FieldContext, useGroupNaming } from '../../fields/fieldContext.tsx';

export interface DropProps {
  readonly open: boolean;
  readonly onOpen: (open: boolean) => void;
  readonly trigger: ReactElement;
  /** The name for screen readers; by default the field's own label. */
  readonly label?: string | undefined;
  readonly className?: string | undefined;
  /** The element marked with `data-first` gets the focus. */
  readonly children: ReactNode;
}

const GAP = 4;

export function Drop({ open, onOpen, trigger, label, className, children }: DropProps) {
  const button = useRef<HTMLButtonElement>(null);
  const popup = useRef<HTMLDivElement>(null);
  return (
    <Popover.Root open={open} onOpenChange={onOpen}>
      <Popover.Trigger render={trigger} ref={button} />
      <Popover.Portal container={useLayers()}>
        <Popover.Positioner
          className="floats"
          anchor={() => button.current?.closest('.field') ?? null}
          align="start"
          sideOffset={GAP}
        >
          <Popover.Popup
            className={classNames('pop drop', className)}
            ref={popup}
            initialFocus={() => popup.current?.querySelector<HTMLElement>('[data-first]') ?? true}
            finalFocus={button} // also when a screen has opened it
            {...useGroupNaming(label)}
          >
            {/* Keeps the controls in here from using the label of the field that they belong to. */}
            <FieldContext value={null}>{children}</FieldContext>
          </Popover.Popup>
        </Popover.Positioner>
      </Popover.Portal>
    </Popover.Root>
  );
}
