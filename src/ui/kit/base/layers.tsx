// Whatever floats (dialogs, menus, lists, tooltips, toasts) stands in one element at the end of what the PIN lock makes dead. Put at the
// end of the page instead, as is usual, it would stay alive beside the lock, and a dialog that opens late would lie over it.

import { createContext, type ReactNode, use, useState } from 'react';

const LayersContext = createContext<HTMLElement | null>(null);

/** The container that every portal gets. Null for the moment before the first drawing is done; nothing is open then. */
export const useLayers = (): HTMLElement | null => use(LayersContext);

export function Layers({ children }: { readonly children: ReactNode }) {
  const [layers, setLayers] = useState<HTMLElement | null>(null);
  return (
    <LayersContext value={layers}>
      {children}
      <div className="layers" ref={setLayers} />
    </LayersContext>
  );
}
