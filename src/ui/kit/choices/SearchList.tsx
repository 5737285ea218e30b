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
  /** What a search finds; all for an empty one. */
  readonly find: (search: string) => readonly Any[];
  /** The value of the chosen row. */
  readonly chosen: string;
  readonly onChoose: (option: Any) => void;
  /** A row for no answer at all: always there, always first. */
  readonly none?: { readonly label: string; readonly onChoose: () => void } | undefined;
  /** Before every row. */
  readonly icon?: ReactElement;
  /** What is typed already when it opens. */
  readonly typed?: string;
  readonly onType?: (search: string) => void;
  readonly searchPlaceholder?: string | undefined;
  readonly clearLabel?: string | undefined;
  readonly nothingFound?: string | undefined;
}

const MOST_ROWS = 300; // a longer list is searched, not read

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
    if (event.nativeEvent.isComposing) return; // Enter ends the word here, not the search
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
          tabIndex={-1} // a browser would give the focus to whatever scrolls, and the list stay open behind it
          onPointerMove={point} // not `enter`: a row that scrolls under a resting pointer isn't pointed at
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

/** Drawn anew only when it is marked or left: an arrow key held down passes hundreds. */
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

/** A dot in a colour that means nothing: of a category, of a series. */
export function Hue({ color }: { readonly color: string }) {
  const style: CSSProperties & Record<'--c', string> = { '--c': color };
  return <i className="hue" style={style} />;
}
