import type { ChangeEvent, ComponentProps, ReactNode } from 'react';
import { FieldBox, type FieldSize } from './FieldBox.tsx';
import { useInputNaming } from './fieldContext.tsx';

export interface TextInputProps extends Omit<ComponentProps<'input'>, 'value' | 'onChange' | 'size' | 'className'> {
  readonly value: string;
  readonly onChange: (text: string) => void;
  readonly size?: FieldSize | undefined;
  readonly className?: string | undefined;
  /** In the box, at its start and at its end. */
  readonly before?: ReactNode;
  readonly after?: ReactNode;
}

export function TextInput({ value, onChange, size, className, before, after, ...rest }: TextInputProps) {
  const naming = useInputNaming();
  return (
    <FieldBox size={size} className={rest.readOnly ? 'read' : className}>
      {before}
      <input
        type="text"
        autoComplete="off"
        {...naming}
        {...rest}
        value={value}
        onChange={(event) => {
          keepCaret(event, value);
          onChange(event.target.value);
        }}
      />
      {after}
    </FieldBox>
  );
}

/**
 * When the owner takes less than was typed, the browser puts the caret at the end: the next digit of a phone number would land there. When he takes
 * nothing, what was typed over is selected again: behind a slip of the finger, 3 made 13 of 1.
 */
function keepCaret({ target }: ChangeEvent<HTMLInputElement>, before: string) {
  const { value: typed, selectionEnd: caret } = target; // null in fields whose caret no page may know, such as e-mail
  queueMicrotask(() => {
    const { value: taken } = target;
    if (caret === null || taken === typed) return;
    const end = Math.max(0, caret - (typed.length - taken.length));
    let start = taken === before ? 0 : end;
    while (start < end && typed[start] === taken[start]) start += 1;
    target.setSelectionRange(start, end);
  });
}
