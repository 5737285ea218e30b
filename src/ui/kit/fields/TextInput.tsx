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
 * When `onChange` keeps only a part of the typed text, the browser moves the caret to the end, where the next digit of a phone number would
 * be inserted. When it refuses the text, the selection is restored: otherwise a mistyped letter followed by a 3 would turn a selected 1
 * into 13.
 */
function keepCaret({ target }: ChangeEvent<HTMLInputElement>, before: string) {
  const { value: typed, selectionEnd: caret } = target; // null in fields such as e-mail, whose caret browsers hide from pages
  queueMicrotask(() => {
    const { value: taken } = target;
    if (caret === null || taken === typed) return;
    const end = Math.max(0, caret - (typed.length - taken.length));
    let start = taken === before ? 0 : end;
    while (start < end && typed[start] === taken[start]) start += 1;
    target.setSelectionRange(start, end);
  });
}
