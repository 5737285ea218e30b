// A list with a search field above it. The focus stays in the field; the arrows only mark a row, so that one can type on at any time.

import { Check } from 'lucide-react';
import {
  type CSSProperties,
  type KeyboardEvent,
  type MouseEvent,
  memo,
  type ReactElement,
  useEffect,
  useId,
  useRef,
  useState,
} from 'react';
import { useChoiceWords } from '../base/choiceWords.tsx';
import { SearchInput } from '../fields/SearchInput.tsx';
import { nextRow, type Option } from './lists/searchList.ts';

export interface SearchListProps<Any extends Option> {
  /** Returns the matching options; all of them for an empty search. */
  readonly find: (search: string) => readonly Any[];
  /** The value of the chosen row. */
  readonly chosen: string;
  readonly onChoose: (option: Any) => void;
  /** A first row that is always shown and clears the choice. */
  readonly none?: { readonly label: string; readonly onChoose: () => void } | undefined;
  /** Before every row. */
  readonly icon?: ReactElement;
  /** The search text with which the list opens. */
  readonly typed?: string;
  readonly onType?: (search: string) => void;
  readonly searchPlaceholder?: string | undefined;
  readonly clearLabel?: string | undefined;
  readonly nothingFound?: string | undefined;
}

const MOST_ROWS = 300; // nobody reads a longer list; it is searched

export function SearchList<Any extends Option>({
  find,
  chosen,
  onChoose,
  none,
  icon,
  typed = '',
  onType,
  clearLabel,
  searchPlaceholder,
  nothingFound,
}: SearchListProps<Any>) {
  const words = useChoiceWords();
  const searchLabel = searchPlaceholder || words.typeToSearch;
  const id = useId();
  const list = useRef<HTMLDivElement>(null);
  const [search, setSearch] = useState(typed);
  const found = find(search).slice(0, MOST_ROWS);
  const ahead = none ? 1 : 0;
  const rows = found.length + ahead;
  const firstOf = (text: string, some: readonly Any[]) => (text.trim() !== '' && some.length > 0 ? ahead : -1);
  const [marked, setMarked] = useState(() => {
    if (typed !== '') return firstOf(typed, found);
    const at = found.findIndex(({ value }) => value === chosen);
    return at < 0 ? (none && chosen === '' ? 0 : -1) : at + ahead;
  });
  useEffect(() => {
    list.current?.children[marked]?.scrollIntoView({ block: 'nearest' });
  }, [marked]);

  const choose = (row: number) => {
    const option = found[row - ahead];
    if (option) onChoose(option);
    else if (row === 0) none?.onChoose();
  };
  const type = (text: string) => {
    setSearch(text);
    onType?.(text);
    setMarked(firstOf(text, find(text)));
  };
  const hear = (event: KeyboardEvent) => {
    if (event.nativeEvent.isComposing) return; // with an input method, this Enter only completes the word
    const by = event.key === 'ArrowDown' ? 1 : event.key === 'ArrowUp' ? -1 : null;
    if (by !== null) setMarked(nextRow(marked, by, rows));
    else if (event.key !== 'Enter') return;
    else if (marked >= 0) choose(marked);
    else if (found.length === 1) choose(ahead);
    event.preventDefault();
  };
  const rowOf = ({ target }: MouseEvent) => {
    const row = target instanceof Element && target.closest('[role="option"]');
    return row ? [...(list.current?.children ?? [])].indexOf(row) : -1;
  };
  const point = (event: MouseEvent) => {
    const at = rowOf(event);
    if (at >= 0) setMarked(at);
  };

  return (
    <>
      <SearchInput
        label={searchLabel}
        placeholder={searchLabel}
        clearLabel={clearLabel}
        value={search}
        onChange={type}
        onKeyDown={hear}
        role="combobox"
        aria-expanded="true"
        aria-controls={id}
        aria-autocomplete="list"
        aria-activedescendant={marked < 0 ? undefined : `${id}-${marked}`}
        data-first
      />
      {rows > 0 && (
        // biome-ignore lint/a11y/useKeyWithClickEvents: the search field hears the keys
        <div
          className="rows"
          role="listbox"
          aria-label={searchLabel}
          id={id}
          ref={list}
          tabIndex={-1} // otherwise browsers give the focus to the scrolling element, and the list would stay open
          onPointerMove={point} // not `enter`, which also fires for a row that scrolls under a resting pointer
          onMouseDown={(event) => event.preventDefault()}
          onClick={(event) => choose(rowOf(event))}
        >
          {none && <Row id={`${id}-0`} marked={marked === 0} chosen={chosen === ''} label={none.label} />}
          {found.map((option, at) => (
            <Row
              key={option.value}
              id={`${id}-${at + ahead}`}
              marked={marked === at + ahead}
              chosen={option.value === chosen}
              color={option.color}
              icon={icon}
              label={option.label}
            />
          ))}
        </div>
      )}
      {found.length === 0 && (
        <p className="none" role="status">
          {nothingFound || words.noResults}
        </p>
      )}
    </>
  );
}

interface RowProps {
  readonly id: string;
  readonly marked: boolean;
  readonly chosen: boolean;
  readonly color?: string | undefined;
  readonly icon?: ReactElement | undefined;
  readonly label: string;
}

/** Memoized, because an arrow key that is held down passes hundreds of rows. */
const Row = memo(function Row({ id, marked, chosen, color, icon, label }: RowProps) {
  return (
    // biome-ignore lint/a11y/useFocusableInteractive: the focus stays in the search field
    <div id={id} className="opt" role="option" aria-selected={chosen} data-highlighted={marked || undefined}>
      {icon}
      {color && <Hue color={color} />}
      <span className="grow">{label}</span>
      {chosen && <Check />}
    </div>
  );
});

/** A coloured dot that identifies a category or a series; the colour has no further meaning. */
export function Hue({ color }: { readonly color: string }) {
  const style: CSSProperties & Record<'--c', string> = { '--c': color };
  return <i className="hue" style={style} />;
}
