import { type KeyboardEvent, type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { TextInput, type TextInputProps } from './TextInput.tsx';
import { createNumberTyping, stepped } from './typing/typedNumber.ts';
import { useNoScan } from './useNoScan.tsx';

export interface NumberInputProps extends Omit<TextInputProps, 'type' | 'step' | 'min' | 'max' | 'after'> {
  /** As typed, with a point: "12.5". Empty when nothing is. */
  readonly value: string;
  /** How it reads while nobody types: "1,250.00". */
  readonly written?: string | undefined;
  readonly unit?: ReactNode;
  /** A point can't be typed. */
  readonly whole?: boolean;
  /** Any mark is the point. */
  readonly weight?: boolean;
  /** What an arrow key adds or takes off. */
  readonly step?: number;
  /** Bounds of the arrow keys. What is typed stays: the form says when it is too much. */
  readonly min?: number;
  readonly max?: number;
  /** A code was scanned here, of which nothing is left in the field. */
  readonly onScan?: (code: string) => void;
}

export function NumberInput({
  value,
  onChange,
  written = value,
  unit,
  whole,
  weight,
  step = 1,
  min,
  max,
  onScan,
  onMouseDown,
  onClick,
  onFocus,
  onBlur,
  onKeyDown,
  ...rest
}: NumberInputProps) {
  const [typing, setTyping] = useState<HTMLInputElement | null>(null); // the input while it has the focus
  useLayoutEffect(() => typing?.select(), [typing]); // the next digit begins a new number
  const [numbers] = useState(createNumberTyping);
  const isFresh = useRef(false); // nobody has typed or clicked into it since it has the focus
  const isScan = useNoScan(value, onChange, { isCount: whole, onScan });

  const hear = (event: KeyboardEvent<HTMLInputElement>) => {
    if (isScan(event)) return;
    onKeyDown?.(event);
    const by = event.key === 'ArrowUp' ? 1 : event.key === 'ArrowDown' ? -1 : null;
    if (by === null || event.defaultPrevented || rest.readOnly) return;
    event.preventDefault(); // it would move to the end of the text
    onChange(stepped(value, by, { step, min, max }));
  };
  return (
    <TextInput
      inputMode={whole ? 'numeric' : 'decimal'}
      {...rest}
      value={typing ? value : written}
      onChange={(text) => {
        isFresh.current = false;
        const number = numbers.read(text, { whole, weight });
        if (number !== null) onChange(number);
      }}
      onMouseDown={(event) => {
        if (typing && isFresh.current) event.preventDefault(); // all of it stays selected, as after the click that brings the focus
        onMouseDown?.(event);
      }}
      onClick={(event) => {
        isFresh.current = false; // the next one leads to a digit
        onClick?.(event);
      }}
      onFocus={(event) => {
        isFresh.current = true;
        numbers.begin();
        setTyping(event.target);
        onFocus?.(event);
      }}
      onBlur={(event) => {
        setTyping(null);
        onBlur?.(event);
      }}
      onKeyDown={hear}
      after={unit !== undefined && <span className="end">{unit}</span>}
    />
  );
}
