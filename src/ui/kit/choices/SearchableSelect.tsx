import { useState } from 'react';
import { useChoiceWords } from '../base/choiceWords.tsx';
import type { FieldSize } from '../fields/FieldBox.tsx';
import { PickBox } from './lists/PickBox.tsx';
import { matchingOptions, type Option } from './lists/searchList.ts';
import { Hue, SearchList } from './SearchList.tsx';

export interface SearchableSelectProps {
  readonly options: readonly Option[];
  /** Empty when nothing is chosen. */
  readonly value: string;
  readonly onChange: (value: string) => void;
  /** On the closed box while nothing is chosen; without it "Select...". */
  readonly placeholder?: string;
  readonly searchPlaceholder?: string;
  /** The row that takes the choice back; without it "None". Null: the choice can only be changed. */
  readonly clearLabel?: string | null;
  readonly nothingFound?: string;
  /** Outside of a field. */
  readonly label?: string | undefined;
  readonly error?: boolean;
  readonly size?: FieldSize;
  readonly disabled?: boolean;
}

export function SearchableSelect({
  options,
  value,
  onChange,
  placeholder,
  searchPlaceholder,
  clearLabel,
  nothingFound,
  ...box
}: SearchableSelectProps) {
  const words = useChoiceWords();
  const [open, setOpen] = useState(false);
  const chosen = options.find((option) => option.value === value);
  const choose = (next: string) => {
    onChange(next);
    setOpen(false);
  };
  return (
    <PickBox
      {...box}
      open={open}
      onOpen={setOpen}
      chosen={
        chosen ? (
          <>
            {chosen.color && <Hue color={chosen.color} />}
            {chosen.label}
          </>
        ) : null
      }
      placeholder={placeholder || words.select}
      onClear={clearLabel === null ? undefined : () => onChange('')}
    >
      <SearchList
        find={(search) => matchingOptions(options, search)}
        chosen={value}
        onChoose={(option) => choose(option.value)}
        none={clearLabel === null ? undefined : { label: clearLabel || words.none, onChoose: () => choose('') }}
        searchPlaceholder={searchPlaceholder}
        nothingFound={nothingFound}
      />
    </PickBox>
  );
}
