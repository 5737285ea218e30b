import { type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react';
import { isSoldByWeight } from '../../../../../rules/shop/billing/billTotals.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { NumberInput } from '../../../../kit/fields/NumberInput.tsx';
import type { ShownLine } from './shownLine.ts';
import { type LinePart, typedValue } from './typedLine.ts';

export interface CellEditorProps {
  readonly line: ShownLine;
  readonly part: LinePart;
  readonly label: string;
  readonly showUnit: boolean;
  /** Null when the value stays as it was. */
  readonly onDone: (value: number | null) => void;
  /** Called when the next product was scanned into this field: the focus has to leave it, and the number that was typed before counts. */
  readonly onScan: (code: string) => void;
}

/** Edits the price or the quantity of a line right in the list. */
export function CellEditor({ line, part, label, showUnit, onDone, onScan }: CellEditorProps) {
  const { moneyStep } = useMoney();
  const [typed, setTyped] = useState(String(part === 'price' ? line.price : line.quantity));
  const field = useRef<HTMLInputElement>(null);
  useLayoutEffect(() => field.current?.focus(), []);
  const byWeight = isSoldByWeight(line);
  const isOver = useRef(false); // the field also loses the focus when it is removed

  const finish = (value: number | null) => {
    if (isOver.current) return;
    isOver.current = true;
    onDone(value);
  };
  const take = () => finish(typedValue(part, typed, line));
  const hear = (event: KeyboardEvent) => {
    if (event.key === 'Enter') take();
    else if (event.key === 'Escape') finish(null);
    else return;
    event.preventDefault();
  };
  return (
    <NumberInput
      kind={part === 'price' ? 'money' : byWeight ? 'weight' : 'count'}
      aria-label={label}
      size="row"
      value={typed}
      onChange={setTyped}
      min={part === 'quantity' && !byWeight ? 1 : 0}
      step={part === 'price' ? Number(moneyStep()) : byWeight ? 0.01 : 1}
      {...(part === 'quantity' && showUnit && { unit: line.unit })}
      onKeyDown={hear}
      onScan={onScan}
      onBlur={take}
      ref={field}
    />
  );
}
