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
          keepCaret(event);
          onChange(event.target.value);
        }}
      />
      {after}
    </FieldBox>
  );
}

/** When the owner takes less than was typed, the browser puts the caret at the end: the next digit of a phone number would land there. */
function keepCaret({ target }: ChangeEvent<HTMLInputElement>) {
  const { value: typed, selectionStart: caret } = target; // null in fields whose caret no page may know, such as e-mail
  queueMicrotask(() => {
    if (caret === null || target.value === typed) return;
    const at = Math.max(0, caret - (typed.length - target.value.length));
    target.setSelectionRange(at, at);
  });
}
