import { useMemo } from 'react';
import type { JsonRecord } from '../../../../../rules/values.ts';
import { ListFrame } from '../../../../frame/pages/ListFrame.tsx';
import { Select } from '../../../../kit/choices/Select.tsx';
import { type Column, DataTable } from '../../../../kit/data/DataTable.tsx';
import { Pager } from '../../../../kit/data/Pager.tsx';
import { placeColumn } from '../../../../kit/data/placeColumn.tsx';
import { Toolbar } from '../../../../kit/data/Toolbar.tsx';
import { EmptyState } from '../../../../kit/empty/EmptyState.tsx';
import { SearchInput } from '../../../../kit/fields/SearchInput.tsx';
import { ErrorAlert } from '../../../../kit/says/ErrorAlert.tsx';
import { SkeletonBlock } from '../../../../kit/skeletons/SkeletonBlock.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { type OptionListDesk, type OptionListView, PAGE_SIZES, shownPage } from '../desk/optionListDesk.ts';
import { useReasons } from '../useReasons.tsx';
import './options.css';

export interface OptionTableProps {
  readonly desk: OptionListDesk;
  readonly view: OptionListView;
  /** What the rows are; read out. */
  readonly label: string;
  /** The same list while nothing changes. Their ids are the fields by which they sort. */
  readonly columns: readonly Column<JsonRecord>[];
  /** What an empty table says. */
  readonly noneFound: string;
  readonly noneYet: string;
}

const keyOf = ({ uuid, serverId, id, diningOptionid, name }: JsonRecord) =>
  String(uuid ?? serverId ?? id ?? diningOptionid ?? name);

export function OptionTable({ desk, view, label, columns, noneFound, noneYet }: OptionTableProps) {
  const { t } = useLanguage();
  const say = useReasons();
  const { rows: all, loading, problem, search, sort, pageSize } = view;
  const { page, pages, before, rows, total } = shownPage(view);
  const numbered = useMemo(() => [placeColumn<JsonRecord>(before), ...columns], [before, columns]);
  return (
    <ListFrame
      tools={
        <Toolbar
          end={
            <SearchInput
              className="optionSearch"
              label={t('settings.searchLabel')}
              placeholder={t('settings.searchPlaceholder')}
              value={search}
              onChange={desk.find}
            />
          }
        >
          <span>{t('settings.show')}</span>
          <Select
            label={t('settings.entries')}
            options={PAGE_SIZES.map((size) => ({ value: String(size), text: String(size) }))}
            value={String(pageSize)}
            onChange={(size) => desk.setPageSize(Number(size))}
          />
          <span>{t('settings.entries')}</span>
        </Toolbar>
      }
      problem={problem !== null && <ErrorAlert onClose={desk.forgetProblem}>{say([problem])}</ErrorAlert>}
    >
      <div className="optionTable">
        <DataTable
          label={label}
          columns={numbered}
          rows={all || problem !== null ? rows : null}
          loading={loading}
          keyOf={keyOf}
          {...(sort && { sort })}
          onSort={desk.sortBy}
          empty={problem === null && <EmptyState title={search === '' ? noneYet : noneFound} />}
          pager={
            all === null ? (
              <div className="pager">{loading && <SkeletonBlock width={180} height={12} />}</div>
            ) : (
              <Pager
                page={page}
                pages={pages}
                onPage={desk.turnTo}
                text={t('settings.showingEntries', { from: Math.min(before + 1, total), to: before + rows.length, total })}
                previous={t('settings.previous')}
                next={t('settings.next')}
              />
            )
          }
        />
      </div>
    </ListFrame>
  );
}
