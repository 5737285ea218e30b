import type { ReactNode } from 'react';
import type { BillOption } from '../../../../../rules/shop/products/optionRecords.ts';
import { recordKeyOf } from '../../../../../rules/shop/recordKey.ts';
import { useSaid } from '../../../../base/useSaid.tsx';
import type { ListDesk, ListView } from '../../../../frame/lists/desk/listDesk.ts';
import { ListFrame } from '../../../../frame/pages/ListFrame.tsx';
import { useAfter } from '../../../../kit/base/useAfter.tsx';
import { Toolbar } from '../../../../kit/data/Toolbar.tsx';
import { EmptyState } from '../../../../kit/empty/EmptyState.tsx';
import { SearchInput } from '../../../../kit/fields/SearchInput.tsx';
import { ErrorAlert } from '../../../../kit/says/ErrorAlert.tsx';
import { ToolbarListSkeleton } from '../../../../kit/skeletons/ToolbarListSkeleton.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import '../../../../frame/lists/lists.css';
import './options.css';

export interface OptionCardsProps<Row extends BillOption> {
  readonly desk: ListDesk<Row>;
  readonly view: ListView<Row>;
  readonly searchLabel: string;
  readonly countText: (count: number) => string;
  /** How many placeholders are shown during the first load. */
  readonly greyCards: number;
  readonly noneFound: string;
  readonly noneYet: string;
  readonly card: (row: Row) => ReactNode;
}

/** A list of cards, for entries that have a colour or parts of their own. */
export function OptionCards<Row extends BillOption>(props: OptionCardsProps<Row>) {
  const { desk, view, searchLabel, countText, greyCards, noneFound, noneYet, card } = props;
  const { t } = useLanguage();
  const say = useSaid();
  const { rows, loading, problem, search } = view;
  const grey = useAfter(loading) || (rows === null && problem === null);
  const found = desk.found();
  return (
    <ListFrame
      tools={
        <Toolbar end={!grey && <span className="muted">{countText(found.length)}</span>}>
          <SearchInput
            className="listSearch"
            label={searchLabel}
            placeholder={searchLabel}
            clearLabel={t('customers.clear')}
            value={search}
            onChange={desk.find}
          />
        </Toolbar>
      }
      problem={problem !== null && <ErrorAlert onClose={desk.forgetProblem}>{say(problem)}</ErrorAlert>}
    >
      <div className="optionCards" aria-busy={loading}>
        {grey && <ToolbarListSkeleton count={greyCards} showToolbar={false} />}
        {!grey && found.length > 0 && (
          <ul>
            {found.map((row) => (
              <li key={recordKeyOf(row)}>{card(row)}</li>
            ))}
          </ul>
        )}
        {!grey && found.length === 0 && problem === null && <EmptyState title={search === '' ? noneYet : noneFound} />}
      </div>
    </ListFrame>
  );
}
