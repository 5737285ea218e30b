import { Globe } from 'lucide-react';
import { Select } from '../../kit/choices/Select.tsx';
import type { SpokenLanguage } from './spokenLanguage.ts';

export interface LanguageSelectProps {
  readonly languages: readonly SpokenLanguage[];
  readonly current: string;
  readonly onChange: (code: string) => void;
  /** Read out, and shown when a pointer rests on it. */
  readonly label: string;
}

/** For pages that whoever comes in may not be able to read yet: small, in a corner, each language in its own letters. */
export function LanguageSelect({ languages, current, onChange, label }: LanguageSelectProps) {
  return (
    <span title={label}>
      <Select
        label={label}
        icon={<Globe />}
        value={current}
        onChange={onChange}
        options={languages.map(({ code, name, nativeName }) => ({ value: code, text: `${name} (${nativeName})` }))}
      />
    </span>
  );
}
