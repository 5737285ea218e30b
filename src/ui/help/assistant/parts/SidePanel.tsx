// A panel beside the page. The page stays usable, so that an owner can compare the answers with what he sees there.

import { Dialog } from '@base-ui/react/dialog';
import type { ReactNode, RefObject } from 'react';
import { useLayers } from '../../../kit/base/layers.tsx';
import { CloseButton } from '../../../kit/buttons/CloseButton.tsx';

export interface SidePanelProps {
  readonly title: string;
  /** The line below the title. */
  readonly about: ReactNode;
  /** Buttons beside the title. */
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
