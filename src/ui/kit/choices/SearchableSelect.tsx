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
  /** Shown while nothing is chosen; "Select..." by default. */
  readonly placeholder?: string;
  readonly searchPlaceholder?: string;
  /** The text of the row that clears the choice, "None" by default. With null, the choice can be changed but not cleared. */
  readonly clearLabel?: string | null;
  readonly nothingFound?: string;
  /** Needed outside of a field. */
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
