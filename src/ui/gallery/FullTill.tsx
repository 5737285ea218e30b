// A grid of 120 products beside a bill of 300 lines, like a full selling screen, to measure whether one more item shows at once.

import { type MouseEvent, memo, useCallback, useDeferredValue, useMemo, useState } from 'react';
import { Count } from '../kit/says/Count.tsx';
import { CartLine } from '../kit/sell/CartLine.tsx';
import { CartLines } from '../kit/sell/CartLines.tsx';
import { FLIGHT_MS, FlightToCart, type Spot } from '../kit/sell/FlightToCart.tsx';
import { ProductCard } from '../kit/sell/ProductCard.tsx';
import { PHOTOS } from './photos.ts';

const GOODS = 120;
const LINES = 300;
const PRICE = 40;
const photos = Object.values(PHOTOS);
const pictures = photos.map((photo) => ({ photo, shape: 'square', colour: '#2c86c7' }) as const);

interface FullTillProps {
  readonly name: string;
  readonly cart: string;
  readonly remove: string;
}

export function FullTill({ name, cart, remove }: FullTillProps) {
  const [lines, setLines] = useState(() => Array.from({ length: LINES }, (_, at) => ({ id: String(at), count: 1 })));
  const [selected, setSelected] = useState('0');
  const [flight, setFlight] = useState<{ readonly key: number; readonly from: Spot } | null>(null);
  const inCart = useDeferredValue(lines); // the bill comes first, the badges of the grid a moment later

  const add = useCallback((id: string, { clientX, clientY }: MouseEvent) => {
    setLines((before) => before.map((line) => (line.id === id ? { id, count: line.count + 1 } : line)));
    setSelected(id);
    setFlight({ key: Date.now(), from: { x: clientX, y: clientY } });
    setTimeout(() => setFlight(null), FLIGHT_MS);
  }, []);
  const grid = useMemo(
    () =>
      inCart
        .slice(0, GOODS)
        .map(({ id, count }, at) => (
          <ProductCard
            key={id}
            id={id}
            onPress={add}
            name={`${name} ${at + 1}`}
            price="₹40.00"
            inCart={String(count)}
            categoryColour="#8a5a2b"
            photo={photos[at % photos.length]}
            shape="square"
            colour="#2c86c7"
          />
        )),
    [add, inCart, name],
  );
  const sum = lines.reduce((all, { count }) => all + count, 0);
  return (
    <div className="full-till">
      <div className="goods">{grid}</div>
      <div className="bill">
        <Count count={sum} jumps />
        <CartLines label={cart}>
          {lines.map(({ id, count }, at) => (
            <Line key={id} {...{ id, at, count, name, remove }} selected={selected === id} onSelect={setSelected} />
          ))}
        </CartLines>
      </div>
      {flight && (
        <FlightToCart key={flight.key} from={flight.from} to={{ x: innerWidth - 200, y: 200 }} colour="#0abf53">
          {sum}
        </FlightToCart>
      )}
    </div>
  );
}

interface LineProps {
  readonly id: string;
  readonly at: number;
  readonly count: number;
  readonly name: string;
  readonly remove: string;
  readonly selected: boolean;
  readonly onSelect: (id: string) => void;
}

const Line = memo(function Line({ id, at, count, name, remove, selected, onSelect }: LineProps) {
  return (
    <CartLine
      id={id}
      number={at + 1}
      name={`${name} ${at + 1}`}
      total={(count * PRICE).toFixed(2)}
      picture={pictures[at % pictures.length]}
      details={[{ kind: 'quantity', text: `${count} PCS x ${PRICE}.00` }]}
      selected={selected}
      onSelect={onSelect}
      onRemove={onSelect}
      removeLabel={remove}
    />
  );
});
