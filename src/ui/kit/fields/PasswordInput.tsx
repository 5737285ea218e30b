import { Eye, EyeOff } from 'lucide-react';
import { useState } from 'react';
import { Tooltip } from '../keys/Tooltip.tsx';
import { TextInput, type TextInputProps } from './TextInput.tsx';

export interface PasswordInputProps extends Omit<TextInputProps, 'type' | 'after'> {
  readonly showLabel: string;
  readonly hideLabel: string;
}

export function PasswordInput({ showLabel, hideLabel, ...rest }: PasswordInputProps) {
  const [shown, setShown] = useState(false);
  const label = shown ? hideLabel : showLabel;
  return (
    <TextInput
      autoComplete="current-password"
      {...rest}
      type={shown ? 'text' : 'password'}
      after={
        <Tooltip text={label}>
          <button type="button" className="x" aria-label={label} disabled={rest.disabled} onClick={() => setShown(!shown)}>
            {shown ? <EyeOff /> : <Eye />}
          </button>
        </Tooltip>
      }
    />
  );
}
