import { Globe } from 'lucide-react';
import { Select } from '../../kit/choices/Select.tsx';
import type { SpokenLanguage } from './spokenLanguage.ts';

export interface LanguageSelectProps {
  readonly languages: readonly SpokenLanguage[];
  readonly current: string;
  readonly onChange: (code: string) => void;
  /** Read out by screen readers, and shown as a tooltip. */
  readonly label: string;
}

/** For pages whose visitor may not be able to read the current language: small, in a corner, each language written in its own letters. */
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
