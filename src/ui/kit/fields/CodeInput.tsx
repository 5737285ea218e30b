import type { KeyboardEvent } from 'react';
import { burstOf } from '../base/burst.ts';
import { TextInput, type TextInputProps } from './TextInput.tsx';

/**
 * For the barcode of a product: a newly scanned code replaces the old one. The code is taken from the key events, because the field may
 * have cut it off.
 */
export function CodeInput(props: TextInputProps) {
  const hear = (event: KeyboardEvent<HTMLInputElement>) => {
    const { typed, isScan } = burstOf(event.nativeEvent);
    if (event.key !== 'Enter' || !isScan) return props.onKeyDown?.(event);
    event.preventDefault();
    event.stopPropagation();
    props.onChange(typed);
  };
  return <TextInput dir="ltr" {...props} onKeyDown={hear} />;
}
