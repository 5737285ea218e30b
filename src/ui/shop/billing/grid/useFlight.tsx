import { type MouseEvent, type ReactNode, type RefObject, useCallback, useEffect, useState } from 'react';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { useShop } from '../../../base/ShopProvider.tsx';
import { FLIGHT_MS, FlightToCart, type Spot } from '../../../kit/sell/FlightToCart.tsx';
import type { ShopData } from '../shopData/shopData.ts';

interface Flight {
  readonly id: number;
  readonly from: Spot;
  readonly to: Spot;
  readonly colour: string;
}

const HALF = 20; // pixels from the corner of the mark to its middle
const NO_CART: Spot = Object.freeze({ x: 60, y: 100 });
const NO_COLOUR = '#0abf53';

/** Null when the element is hidden or outside of the window. */
function middleOf(target: HTMLElement | null): Spot | null {
  const rect = target?.getBoundingClientRect();
  if (!rect || rect.width === 0 || rect.right <= 0 || rect.left >= innerWidth) return null;
  return { x: rect.left + rect.width / 2, y: rect.top + rect.height / 2 };
}

/** The mark that flies from a tapped product to the bill, or to the button that opens the bill, and the function that starts it. */
export function useFlight(
  quantity: number,
  shopData: Pick<ShopData, 'view'>,
  bill: RefObject<HTMLElement | null>,
  cartButton: RefObject<HTMLElement | null>,
) {
  const { timers, clock } = useShop();
  const [flight, setFlight] = useState<Flight | null>(null);
  useEffect(() => {
    if (!flight) return;
    const landing = timers.setTimeout(() => setFlight(null), FLIGHT_MS);
    return () => timers.clearTimeout(landing);
  }, [flight, timers]);

  const fly = useCallback(
    ({ color, categoryUUId }: Product, { clientX, clientY }: MouseEvent) => {
      const category = shopData.view().categories.find(({ uuid }) => uuid === categoryUUId);
      setFlight({
        id: clock.now(),
        from: { x: clientX - HALF, y: clientY - HALF },
        to: middleOf(cartButton.current) ?? middleOf(bill.current) ?? NO_CART,
        colour: color ?? category?.color ?? NO_COLOUR,
      });
    },
    [clock, bill, cartButton, shopData],
  );
  const mark: ReactNode = flight && (
    <FlightToCart key={flight.id} from={flight.from} to={flight.to} colour={flight.colour}>
      {quantity}
    </FlightToCart>
  );
  return [mark, fly] as const;
}
