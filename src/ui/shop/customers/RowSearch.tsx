import type { KeyboardEvent, RefObject } from 'react';
import { SearchInput } from '../../kit/fields/SearchInput.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { PickDesk, PickView } from './pickDesk.ts';

export interface RowSearchProps {
  /** The id of the table that is searched. Each of its rows has an id that is made of this one and its place. */
  readonly id: string;
  readonly label: string;
  readonly desk: PickDesk;
  readonly view: PickView;
  readonly onChoose: (row: number) => void;
  readonly ref?: RefObject<HTMLInputElement | null>;
  readonly autoFocus?: boolean;
}

const ARROWS = new Map<string, 1 | -1>([
  ['ArrowDown', 1],
  ['ArrowUp', -1],
]);

/** Letters search, the arrow keys mark a row, and Enter takes it. The focus stays in the field. */
export function RowSearch({ id, label, desk, view, onChoose, ...rest }: RowSearchProps) {
  const { t } = useLanguage();
  const { search, marked } = view;
  const hear = (event: KeyboardEvent) => {
    const by = ARROWS.get(event.key);
    if (event.nativeEvent.isComposing || (by === undefined && event.key !== 'Enter')) return; // Enter may end a composed word
    event.preventDefault();
    if (by !== undefined) desk.move(by);
    else if (!event.repeat) onChoose(marked);
  };
  return (
    <SearchInput
      {...rest}
      size="till"
      label={label}
      placeholder={label}
      clearLabel={t('customers.clear')}
      value={search}
      onChange={desk.type}
      onKeyDown={hear}
      role="combobox"
      aria-haspopup="grid"
      aria-expanded="true"
      aria-controls={id}
      aria-autocomplete="list"
      aria-activedescendant={marked < 0 ? undefined : `${id}-${marked}`}
    />
  );
}
