// For the eye only: what it stands at needs a name of its own, since screen readers don't hear it.

import { Tooltip as Base } from '@base-ui/react/tooltip';
import type { ReactElement } from 'react';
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
  return (
    <Base.Root>
      <Base.Trigger render={children} />
      <Base.Portal container={useLayers()}>
        <Base.Positioner className="floats" sideOffset={GAP} side="bottom">
          <Base.Popup className="tip">
            {text}
            {shortcut && <KeyHint keys={shortcut} />}
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  );
}
