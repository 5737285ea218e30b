// For sighted users only: the element needs an accessible name of its own, since screen readers skip the tooltip.

import { Tooltip as Base } from '@base-ui/react/tooltip';
import { type ReactElement, useRef } from 'react';
import { useLayers } from '../base/layers.tsx';
import { KeyHint } from './KeyHint.tsx';

export interface TooltipProps {
  readonly text: string;
  readonly shortcut?: string | undefined;
  /** The one element that it explains. */
  readonly children: ReactElement;
}

const GAP = 6;

export function Tooltip({ text, shortcut, children }: TooltipProps) {
  const popup = useRef<HTMLDivElement>(null);
  // While the page is locked, clicks and focus changes are meant for the lock, which restores the focus later, so the tooltip stays open.
  const stayUnderLock = (open: boolean, { reason, cancel }: Base.Root.ChangeEventDetails) => {
    if (!open && reason !== 'trigger-hover' && popup.current?.closest('[inert]')) cancel();
  };

  return (
    <Base.Root onOpenChange={stayUnderLock}>
      <Base.Trigger render={children} />
      <Base.Portal container={useLayers()}>
        <Base.Positioner className="floats" sideOffset={GAP} side="bottom">
          <Base.Popup className="tip" ref={popup}>
            {text}
            {shortcut && <KeyHint keys={shortcut} />}
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  );
}
