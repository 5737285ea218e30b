import { ChevronDown, ScanBarcode } from 'lucide-react';
import { type KeyboardEvent, type RefObject, useEffect, useId, useMemo, useRef, useState, useSyncExternalStore } from 'react';
import { enteredIn, scannedIn } from '../../../../kit/base/burst.ts';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { CloseButton } from '../../../../kit/buttons/CloseButton.tsx';
import { KeyHint } from '../../../../kit/buttons/KeyHint.tsx';
import { TextInput } from '../../../../kit/fields/TextInput.tsx';
import { Popover } from '../../../../kit/over/Popover.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { ShopDataView } from '../../shopData/shopData.ts';
import type { EntryDesk } from './entryDesk.ts';
import type { ProductFinder } from './findProducts.ts';
import { SuggestionList } from './SuggestionList.tsx';

export interface SearchBarProps {
  readonly desk: EntryDesk;
  readonly finder: ProductFinder;
  readonly lists: ShopDataView;
  readonly canSeeCost: boolean;
  /** Called for an arrow key while no list is open: it moves to the lines of the bill. */
  readonly onLeave: (by: 1 | -1) => void;
  readonly ref: RefObject<HTMLInputElement | null>;
}

const SETTLED_MS = 60; // a scanner types faster, and needs no list
const HIDE_MS = 200; // so that a press on an entry is heard first
const ARROWS: Readonly<Record<string, 1 | -1>> = { ArrowDown: 1, ArrowUp: -1 };

/** Everything gets onto the bill from here: scanned, typed, or picked from the list below. */
export function SearchBar({ desk, finder, lists, canSeeCost, onLeave, ref }: SearchBarProps) {
  const { t } = useLanguage();
  const { typed, category, isListOpen, marked } = useSyncExternalStore(desk.subscribe, desk.view); // read here: a letter redraws only this bar
  const { products, categories } = lists;
  const [isChoosing, setChoosing] = useState(false);
  const listId = useId();

  const query = useSettled(typed);
  const isListShown = isListOpen && (typed === '' || query !== '');
  const found = useMemo(
    () => (isListShown ? finder.suggest({ products, categories }, category, query) : []),
    [finder, products, categories, category, query, isListShown],
  );
  const at = marked ? found.indexOf(marked) : -1;

  const hiding = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(hiding.current), []);

  const backToField = () => ref.current?.focus();
  const chooseCategory = (chosen: typeof category) => {
    desk.chooseCategory(chosen);
    setChoosing(false);
    backToField();
  };
  const handleSearchKey = (event: KeyboardEvent<HTMLInputElement>) => {
    if (event.nativeEvent.isComposing || event.ctrlKey || event.altKey || event.metaKey) return;
    const { key, currentTarget: field } = event;
    const by = ARROWS[key];
    if (by !== undefined) {
      if (!desk.move(by)) onLeave(by);
    } else if (key === 'Enter') {
      const text = enteredIn(field, event.nativeEvent); // a scanner may be faster than the next render
      if (!event.repeat && !desk.enter(text, scannedIn(event.nativeEvent))) field.select(); // the next scan replaces it
    } else if (key === 'Escape' && isListOpen) {
      desk.closeList();
    } else {
      return;
    }
    event.preventDefault();
  };
  return (
    <div className="scan">
      <Popover
        quiet
        title={t('columns.category')}
        className="categories"
        open={isChoosing}
        onOpenChange={setChoosing}
        trigger={
          <Button kind="outline">
            <span className="cut" dir="auto">
              {category?.name ?? t('columns.category')}
            </span>
            <ChevronDown />
          </Button>
        }
      >
        {categories.map((one) => (
          <Button key={one.uuid} kind="text" on={one.uuid === category?.uuid} onClick={() => chooseCategory(one)}>
            {one.name}
          </Button>
        ))}
      </Popover>
      {category && <CloseButton label={t('billing.clear')} onClick={() => chooseCategory(null)} />}
      <TextInput
        size="till"
        spellCheck={false}
        enterKeyHint="search"
        aria-label={t('counter.searchPlaceholder')}
        placeholder={t('counter.searchPlaceholder')}
        value={typed}
        onChange={desk.type}
        onKeyDown={handleSearchKey}
        onClick={desk.openList}
        onFocus={() => clearTimeout(hiding.current)}
        onBlur={() => {
          hiding.current = setTimeout(desk.closeList, HIDE_MS);
        }}
        role="combobox"
        aria-autocomplete="list"
        aria-expanded={found.length > 0}
        aria-controls={listId}
        aria-activedescendant={at < 0 ? undefined : `${listId}-${at}`}
        before={<ScanBarcode />}
        after={<KeyHint keys="F1" />}
        ref={ref}
      />
      {isListShown && (
        <SuggestionList
          id={listId}
          products={found}
          isLoading={!lists.isLoaded}
          marked={at}
          units={lists.units}
          canSeeCost={canSeeCost}
          onMark={desk.mark}
          onPick={(product) => {
            desk.take(product);
            backToField();
          }}
          onHide={desk.closeList}
          onClear={() => {
            desk.type('');
            backToField();
          }}
        />
      )}
    </div>
  );
}

/** The text as it was when the typing last paused; an empty one at once. */
function useSettled(typed: string): string {
  const [settled, setSettled] = useState('');
  useEffect(() => {
    const timer = setTimeout(() => setSettled(typed), SETTLED_MS);
    return () => clearTimeout(timer);
  }, [typed]);
  return typed === '' ? '' : settled;
}
