// A menu may have thousands of rows with eight fields each. So only one page of them is rendered, and typing renders a single row again.

import { Plus, X } from 'lucide-react';
import { memo, type ReactNode, useEffect, useRef, useState } from 'react';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { ListFrame } from '../../../frame/pages/ListFrame.tsx';
import { Button } from '../../../kit/buttons/Button.tsx';
import { IconButton } from '../../../kit/buttons/IconButton.tsx';
import { Checkbox } from '../../../kit/choices/Checkbox.tsx';
import { Pager } from '../../../kit/data/Pager.tsx';
import { Toolbar } from '../../../kit/data/Toolbar.tsx';
import { CodeInput } from '../../../kit/fields/CodeInput.tsx';
import { MoneyInput } from '../../../kit/fields/MoneyInput.tsx';
import { NumberInput } from '../../../kit/fields/NumberInput.tsx';
import { TextInput, type TextInputProps } from '../../../kit/fields/TextInput.tsx';
import { Banner } from '../../../kit/says/Banner.tsx';
import { ProgressLine } from '../../../kit/says/ProgressLine.tsx';
import type { TextKey } from '../../../locales/english/dictionary.ts';
import { menuImportText } from '../../../locales/features/menuImport.ts';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { withoutSign } from '../../../locales/withoutSign.ts';
import type { ImportRow, MenuImportDesk, MenuImportView } from './menuImportDesk.ts';
import type { MenuCells } from './rows/menuRows.ts';
import { translateImportIssue } from './rows/rowIssues.ts';

interface MenuRowsProps {
  readonly desk: MenuImportDesk;
  readonly view: MenuImportView;
  readonly problem: ReactNode;
}

const PAGE = 50;
const COLUMNS: readonly (readonly [cell: keyof MenuCells, head: TextKey, width: string])[] = [
  ['name', 'menuImport.colItem', '20%'],
  ['category', 'menuImport.colCategory', '12%'],
  ['price', 'menuImport.colPrice', '14%'],
  ['description', 'menuImport.colDescription', '12%'],
  ['barcode', 'catalog.importColBarcode', '15%'],
  ['sku', 'settingsScreens.importColSku', '9%'],
  ['tax', 'catalog.importColTax', '10%'],
  ['openingStock', 'catalog.importColStock', '8%'],
];

export function MenuRows({ desk, view, problem }: MenuRowsProps) {
  const { t } = useLanguage();
  const [page, setPage] = useState(1);
  const table = useRef<HTMLElement>(null);
  const { rows, firstPages, faulty, saved, step } = view;
  const isSaving = step === 'saving';
  const chosen = rows.filter((row) => row.chosen);
  const pages = Math.max(1, Math.ceil(rows.length / PAGE));
  const shown = Math.min(page, pages);
  const before = (shown - 1) * PAGE;
  const faultyAt = faulty ? rows.findIndex(({ id }) => id === faulty.id) : -1;
  useEffect(() => {
    if (faultyAt >= 0) setPage(Math.floor(faultyAt / PAGE) + 1);
  }, [faultyAt]);
  useEffect(() => {
    if (faultyAt >= before && faultyAt < before + PAGE) table.current?.querySelector<HTMLElement>('td.error input')?.focus();
  }, [faultyAt, before]);

  const addRow = () => {
    desk.addRow();
    setPage(Math.ceil((rows.length + 1) / PAGE));
  };
  return (
    <ListFrame
      tools={
        <Toolbar
          end={
            <Button kind="outline" size="form" disabled={isSaving} onClick={addRow}>
              <Plus />
              {withoutSign(t('menuImport.addItem'))}
            </Button>
          }
        >
          <span role="status">
            {isSaving
              ? t('catalog.importAdding', saved)
              : t('menuImport.summary', {
                  rows: rows.length,
                  selected: chosen.length,
                  categories: new Set(chosen.map(({ cells }) => cells.category.trim().toLowerCase())).size,
                })}
          </span>
        </Toolbar>
      }
      problem={
        isSaving ? (
          <ProgressLine share={saved.done / Math.max(1, saved.total)} label={t('menuImport.adding')} />
        ) : (
          <>
            {firstPages && <Banner>{menuImportText(t, 'ocrPagesPartial', { ...firstPages })}</Banner>}
            {problem}
          </>
        )
      }
    >
      <div className="sheet-table menuRows" inert={isSaving}>
        <section className="body" data-uncovered="list" ref={table} aria-label={t('menuImport.colItem')}>
          <table className="data-table">
            <colgroup>
              <col />
              {COLUMNS.map(([cell, , inlineSize]) => (
                <col key={cell} style={{ inlineSize }} />
              ))}
              <col />
            </colgroup>
            <thead>
              <tr>
                <th scope="col">
                  <Checkbox
                    label={t('billing.all')}
                    checked={rows.length > 0 && chosen.length === rows.length}
                    some={chosen.length > 0 && chosen.length < rows.length}
                    onChange={desk.chooseAll}
                  />
                </th>
                {COLUMNS.map(([cell, head]) => (
                  <th key={cell} scope="col">
                    {t(head)}
                  </th>
                ))}
                <th scope="col">{t(rows.some(({ accuracy }) => accuracy !== null) ? 'menuImport.colRead' : 'columns.action')}</th>
              </tr>
            </thead>
            <tbody>
              {rows.slice(before, before + PAGE).map((row) => (
                <Row key={row.id} row={row} wrong={row.id === faulty?.id ? faulty.cell : null} desk={desk} />
              ))}
            </tbody>
          </table>
        </section>
        {pages > 1 && (
          <Pager
            page={shown}
            pages={pages}
            onPage={setPage}
            text={t('settings.showingEntries', {
              from: before + 1,
              to: Math.min(before + PAGE, rows.length),
              total: rows.length,
            })}
            previous={t('settings.previous')}
            next={t('settings.next')}
          />
        )}
      </div>
    </ListFrame>
  );
}

interface CellProps extends Pick<TextInputProps, 'value' | 'onChange' | 'aria-label'> {
  readonly cell: keyof MenuCells;
}

function Cell({ cell, ...rest }: CellProps) {
  const { currencySymbol } = useMoney();
  const field = { ...rest, size: 'row', dir: 'auto' } as const;
  if (cell === 'price') return <MoneyInput {...field} currency={currencySymbol()} />;
  if (cell === 'barcode' || cell === 'sku') return <CodeInput {...rest} size="row" />;
  return cell === 'openingStock' ? <NumberInput {...field} kind="stock" /> : <TextInput {...field} />;
}

interface RowProps {
  readonly row: ImportRow;
  /** The cell that has to be corrected; null when there is none. */
  readonly wrong: keyof MenuCells | null;
  readonly desk: MenuImportDesk;
}

const Row = memo(function Row({ row, wrong, desk }: RowProps) {
  const { t } = useLanguage();
  const { id, cells, chosen, issues, accuracy } = row;
  const name = cells.name || t('menuImport.newRow');
  return (
    <tr className={chosen ? undefined : 'left'}>
      <td>
        <Checkbox label={name} checked={chosen} onChange={(next) => desk.choose(id, next)} />
      </td>
      {COLUMNS.map(([cell, head]) => (
        <td key={cell} className={cell === wrong ? 'error' : undefined}>
          <Cell
            cell={cell}
            aria-label={`${t(head)}, ${name}`}
            value={cells[cell]}
            onChange={(text) => desk.correct(id, { [cell]: text })}
          />
          {cell === 'name' && issues.length > 0 && (
            <small className="warn">{issues.map((issue) => translateImportIssue(t, issue)).join(' · ')}</small>
          )}
        </td>
      ))}
      <td>
        <span className="reads">
          {accuracy !== null && <span className="num">{`${accuracy}%`}</span>}
          <IconButton label={`${t('menuImport.remove')} ${name}`} onClick={() => desk.removeRow(id)}>
            <X />
          </IconButton>
        </span>
      </td>
    </tr>
  );
});
