import { SegmentedChoice } from '../../kit/buttons/SegmentedChoice.tsx';
import type { TextKey } from '../../locales/english/dictionary.ts';
import { useLanguage } from '../../locales/LanguageProvider.tsx';

export interface StatePillsProps<State extends string> {
  readonly label: string;
  /** Empty: bills in any state. */
  readonly state: State | '';
  readonly onChange: (state: State | '') => void;
  readonly all: TextKey;
  readonly states: readonly (readonly [state: State, key: TextKey])[];
}

const ALL = 'all'; // a choice with an empty value is never shown as chosen

export function StatePills<State extends string>({ label, state, onChange, all, states }: StatePillsProps<State>) {
  const { t } = useLanguage();
  return (
    <SegmentedChoice<State | typeof ALL>
      label={label}
      value={state || ALL}
      onChange={(chosen) => onChange(chosen === ALL ? '' : chosen)}
      options={[{ value: ALL, text: t(all) }, ...states.map(([value, key]) => ({ value, text: t(key) }))]}
    />
  );
}
