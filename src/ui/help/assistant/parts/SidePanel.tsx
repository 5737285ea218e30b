// Stands beside the page, which stays alive: an owner compares what he is told with what he sees.

import { Dialog } from '@base-ui/react/dialog';
import type { ReactNode, RefObject } from 'react';
import { useLayers } from '../../../kit/base/layers.tsx';
import { CloseButton } from '../../../kit/buttons/CloseButton.tsx';

export interface SidePanelProps {
  readonly title: string;
  /** The line below the title. */
  readonly about: ReactNode;
  /** Buttons beside it. */
  readonly tools: ReactNode;
  readonly closeLabel: string;
  readonly onClose: () => void;
  readonly initialFocus: RefObject<HTMLElement | null>;
  readonly children: ReactNode;
}

export function SidePanel({ title, about, tools, closeLabel, onClose, initialFocus, children }: SidePanelProps) {
  return (
    <Dialog.Root open modal={false} disablePointerDismissal onOpenChange={(next) => next || onClose()}>
      <Dialog.Portal container={useLayers()}>
        <Dialog.Popup className="assistant" initialFocus={initialFocus}>
          <header>
            <div className="grow">
              <Dialog.Title>{title}</Dialog.Title>
              <small>{about}</small>
            </div>
            {tools}
            <Dialog.Close render={<CloseButton label={closeLabel} />} />
          </header>
          {children}
        </Dialog.Popup>
      </Dialog.Portal>
    </Dialog.Root>
  );
}
