// Shows where a tapped product went: a mark that flies from the finger to the bill. The caller removes it after FLIGHT_MS.

import type { CSSProperties, ReactNode } from 'react';
import { createPortal } from 'react-dom';
import { useLayers } from '../base/layers.tsx';

export interface Spot {
  readonly x: number;
  readonly y: number;
}

export interface FlightToCartProps {
  /** In pixels from the top left corner of the window. */
  readonly from: Spot;
  readonly to: Spot;
  readonly colour: string;
  /** How many are on the bill now. */
  readonly children: ReactNode;
}

export const FLIGHT_MS = 400;

export function FlightToCart({ from, to, colour, children }: FlightToCartProps) {
  const layers = useLayers();
  const way: CSSProperties & Record<`--${string}`, string> = {
    '--c': colour,
    '--from': `${from.x}px ${from.y}px`,
    '--over': `${(from.x + to.x) / 2}px ${Math.min(from.y, to.y) - ARC}px`,
    '--to': `${to.x}px ${to.y}px`,
  };
  return (
    layers &&
    createPortal(
      <span className="flight floats" style={way} aria-hidden="true">
        {children}
      </span>,
      layers,
    )
  );
}

const ARC = 32; // pixels above the higher end
