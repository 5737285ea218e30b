import { Search } from 'lucide-react';
import type { MouseEvent } from 'react';
import { CloseButton } from '../buttons/CloseButton.tsx';
import { KeyHint } from '../buttons/KeyHint.tsx';
import { TextInput, type TextInputProps } from './TextInput.tsx';

export interface SearchInputProps extends Omit<TextInputProps, 'type' | 'before' | 'after'> {
  /** What is searched, for screen readers. */
  readonly label: string;
  readonly clearLabel?: string;
  /** The shortcut that focuses the field, shown while the field is empty. */
  readonly shortcut?: string | undefined;
}

export function SearchInput({ label, clearLabel, shortcut, value, onChange, ...rest }: SearchInputProps) {
  const clear = (event: MouseEvent<HTMLButtonElement>) => {
    event.currentTarget.parentElement?.querySelector('input')?.focus(); // before the × disappears and loses the focus
    onChange('');
  };
  return (
    <TextInput
      aria-label={label}
      enterKeyHint="search"
      spellCheck={false}
      {...rest}
      value={value}
      onChange={onChange}
      before={<Search />}
      after={value === '' ? shortcut && <KeyHint keys={shortcut} /> : <CloseButton label={clearLabel} onClick={clear} />}
    />
  );
}
