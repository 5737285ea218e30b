import { type KeyboardEvent, type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { useAmountStyle } from '../base/amountStyleContext.tsx';
import { TextInput, type TextInputProps } from './TextInput.tsx';
import { NOTHING_TYPED, type NumberKind, rulesOf, standing, stepped, typedOn } from './typing/typedNumber.ts';
import { useNoScan } from './useNoScan.tsx';

export interface NumberInputProps extends Omit<TextInputProps, 'type' | 'step' | 'min' | 'max' | 'after'> {
  /** As typed, with a point: "12.5". Empty when nothing is. */
  readonly value: string;
  /** The text that is shown while the field doesn't have the focus: "1,250.00". */
  readonly written?: string | undefined;
  readonly unit?: ReactNode;
  /** Decides how points and commas are read: "1,250" may be an amount or a weight. */
  readonly kind: NumberKind;
  /** How much an arrow key adds or subtracts. */
  readonly step?: number;
  /** Limits for the arrow keys only. A typed number may exceed them, and the form then says so. */
  readonly min?: number;
  readonly max?: number;
  /** Called when a barcode was scanned into this field; the field keeps none of it. */
  readonly onScan?: (code: string) => void;
}

export function NumberInput({
  value,
  onChange,
  written = value,
  unit,
  kind,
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
  const rules = rulesOf(kind, useAmountStyle());
  const typed = useRef(NOTHING_TYPED);
  const isFresh = useRef(false); // true until somebody types or clicks after the field got the focus
  const isScan = useNoScan(value, onChange, { isCount: kind === 'count', onScan });

  useLayoutEffect(() => {
    if (!typing) return;
    typing.select(); // the next digit begins a new number
    typed.current = NOTHING_TYPED;
    const begin = () => {
      const { value: text, selectionStart, selectionEnd } = typing;
      if (selectionStart === 0 && selectionEnd === text.length) typed.current = NOTHING_TYPED;
      else if (typed.current.number !== text) typed.current = standing(text);
    };
    typing.addEventListener('beforeinput', begin);
    return () => typing.removeEventListener('beforeinput', begin);
  }, [typing]);

  const hear = (event: KeyboardEvent<HTMLInputElement>) => {
    isFresh.current = false;
    if (isScan(event)) return;
    onKeyDown?.(event);
    const by = event.key === 'ArrowUp' ? 1 : event.key === 'ArrowDown' ? -1 : null;
    if (by === null || event.defaultPrevented || rest.readOnly) return;
    event.preventDefault(); // the arrow key would move the caret to the start or end
    onChange(stepped(value, by, { step, min, max }));
  };
  return (
    <TextInput
      inputMode={rules.decimals === 0 ? 'numeric' : 'decimal'}
      {...rest}
      value={typing ? value : written}
      onChange={(text) => {
        const next = typedOn(typed.current, text, rules);
        if (next === null) return;
        typed.current = next;
        onChange(next.number);
      }}
      onMouseDown={(event) => {
        if (typing && isFresh.current) event.preventDefault(); // all of it stays selected, as after the click that brings the focus
        onMouseDown?.(event);
      }}
      onClick={(event) => {
        isFresh.current = false; // the next click places the caret
        onClick?.(event);
      }}
      onFocus={(event) => {
        isFresh.current = true;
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
