import { Eye, EyeOff } from 'lucide-react';
import { useState } from 'react';
import { Tooltip } from '../buttons/Tooltip.tsx';
import { TextInput, type TextInputProps } from './TextInput.tsx';

export interface PasswordInputProps extends Omit<TextInputProps, 'type' | 'after'> {
  /** The name of the button that shows the password, such as "Show". */
  readonly showLabel: string;
}

export function PasswordInput({ showLabel, ...rest }: PasswordInputProps) {
  const [shown, setShown] = useState(false);
  return (
    <TextInput
      autoComplete="current-password"
      {...rest}
      type={shown ? 'text' : 'password'}
      after={
        <Tooltip text={showLabel}>
          <button
            type="button"
            className="x"
            aria-label={showLabel}
            aria-pressed={shown}
            disabled={rest.disabled}
            onClick={() => setShown(!shown)}
          >
            {shown ? <EyeOff /> : <Eye />}
          </button>
        </Tooltip>
      }
    />
  );
}
