import type { KeyboardEvent } from 'react';
import { burstOf } from '../base/burst.ts';
import { TextInput, type TextInputProps } from './TextInput.tsx';

/** For the code of a thing: one that is scanned here takes the place of the old one. The keys have all of it, while the field may have cut it. */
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
