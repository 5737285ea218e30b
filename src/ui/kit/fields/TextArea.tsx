import type { ComponentProps } from 'react';
import { FieldBox } from './FieldBox.tsx';
import { useInputNaming } from './fieldContext.tsx';

export interface TextAreaProps extends Omit<ComponentProps<'textarea'>, 'value' | 'onChange' | 'className'> {
  readonly value: string;
  readonly onChange: (text: string) => void;
}

export function TextArea({ value, onChange, ...rest }: TextAreaProps) {
  const naming = useInputNaming();
  return (
    <FieldBox size="till" className="area">
      <textarea autoComplete="off" {...naming} {...rest} value={value} onChange={(event) => onChange(event.target.value)} />
    </FieldBox>
  );
}
