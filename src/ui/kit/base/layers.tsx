// Everything that floats (dialogs, menus, lists, tooltips, toasts) is rendered into one place, at the end of the part that the PIN lock
// disables. At the end of the page, as is usual, it would stay usable beside the lock, and a dialog that opens late would cover the lock.

import { createContext, type ReactNode, use, useState } from 'react';
import { useScannedTab } from './useScannedTab.tsx';
import { useStrayClick } from './useStrayClick.tsx';
import { useStrayScan } from './useStrayScan.tsx';

interface Places {
  readonly layers: HTMLElement | null;
  readonly toasts: HTMLElement | null;
}

const PlacesContext = createContext<Places>({ layers: null, toasts: null });

/** The container for all portals. Null until the first render is done; nothing is open then. */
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
