// Whatever floats (dialogs, menus, lists, tooltips, toasts) stands in one place, at the end of what the PIN lock makes dead. Put at the
// end of the page instead, as is usual, it would stay alive beside the lock, and a dialog that opens late would lie over it.

import { createContext, type ReactNode, use, useState } from 'react';
import { useScannedTab } from './useScannedTab.tsx';
import { useStrayClick } from './useStrayClick.tsx';
import { useStrayScan } from './useStrayScan.tsx';

interface Places {
  readonly layers: HTMLElement | null;
  readonly toasts: HTMLElement | null;
}

const PlacesContext = createContext<Places>({ layers: null, toasts: null });

/** The container that every portal gets. Null for the moment before the first drawing is done; nothing is open then. */
export const useLayers = (): HTMLElement | null => use(PlacesContext).layers;

/** The corner where toasts stand, one below the other, over all dialogs. */
export const useToastCorner = (): HTMLElement | null => use(PlacesContext).toasts;

export function Layers({ children }: { readonly children: ReactNode }) {
  const [layers, setLayers] = useState<HTMLElement | null>(null);
  const [toasts, setToasts] = useState<HTMLElement | null>(null);
  useStrayClick();
  useStrayScan();
  useScannedTab();
  return (
    <PlacesContext value={{ layers, toasts }}>
      {children}
      <div className="layers" ref={setLayers} />
      <div className="toasts" aria-live="polite" ref={setToasts} />
    </PlacesContext>
  );
}
