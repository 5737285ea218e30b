// The lines of the bill on the screen, in the layout that the shop has chosen. Two hundred lines and more are usual before a feast, and a
// scanner adds two a second: so a row is made of plain values, and one listener hears the presses on all of them.

import { Package } from 'lucide-react';
import { type MouseEvent, memo, type Ref, useImperativeHandle, useLayoutEffect, useMemo, useRef, useState } from 'react';
import type { Product } from '../../../../../rules/shop/products/productRecord.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import type { CounterTableLayout } from '../../../../base/settings/displayPreferences.ts';
import { bringIntoSight } from '../../../../kit/base/browser/bringIntoSight.ts';
import { DigitGroupsContext } from '../../../../kit/base/digitGroupsContext.tsx';
import { EmptyState } from '../../../../kit/empty/EmptyState.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { useCart } from '../../cart/CartProvider.tsx';
import { CellEditor } from './CellEditor.tsx';
import { EmptyBill } from './EmptyBill.tsx';
import { LineCard } from './LineCard.tsx';
import { LineRow } from './LineRow.tsx';
import { type LineDisplay, lineColumns } from './lineColumns.tsx';
import { shownLineOf } from './shownLine.ts';
import type { LinePart } from './typedLine.ts';

export interface CounterLineListProps {
  readonly products: readonly Product[];
  readonly layout: CounterTableLayout;
  /** Must be the same object as long as the settings stay the same. */
  readonly display: LineDisplay;
  readonly flashingLine: number | null;
  /** False when the cashier lacks the right, which he is then told. This function and `onChange` must stay the same as long as the screen shows. */
  readonly mayChange: (part: LinePart) => boolean;
  readonly onChange: (id: number, part: LinePart, value: number) => unknown;
  /** Called when a product was scanned into a number that is being edited. */
  readonly onScan: (code: string) => void;
  /** Takes the focus out of the search field, so that letters act on the lines. */
  readonly ref: Ref<HTMLElement>;
}

export const CounterLineList = memo(function CounterLineList(props: CounterLineListProps) {
  const { products, layout, display, flashingLine, mayChange, onChange, onScan, ref } = props;
  const { t } = useLanguage();
  const { money } = useShop();
  const { items, totals, selectedLineId, selectLine } = useCart();
  const [edited, setEdited] = useState<{ readonly id: number; readonly part: LinePart } | null>(null);
  const list = useRef<HTMLDivElement>(null);
  useImperativeHandle(ref, () => list.current!);

  const byId = useMemo(() => new Map(products.map((product) => [product.serverId, product])), [products]);
  const columns = useMemo(() => lineColumns(layout, { t, money, display }), [layout, t, money, display]);
  const lines = items.map((item, at) => shownLineOf(item, totals.gstLines[at], byId.get(item.productId)));

  // biome-ignore lint/correctness/useExhaustiveDependencies: a line that is added or taken off moves the chosen one
  useLayoutEffect(() => {
    const line = list.current?.querySelector(`[data-line="${selectedLineId}"]`);
    bringIntoSight(list.current, line, list.current?.querySelector('thead')?.offsetHeight);
  }, [selectedLineId, items.length]);

  const press = ({ target }: MouseEvent) => {
    if (!(target instanceof Element) || target.closest('.field')) return;
    const id = Number(target.closest<HTMLElement>('[data-line]')?.dataset.line);
    if (!id) return;
    const part = target.closest<HTMLElement>('[data-part]')?.dataset.part;
    if (id !== selectedLineId) selectLine(id);
    else if ((part === 'price' || part === 'quantity') && mayChange(part)) setEdited({ id, part });
  };
  const done = (value: number | null) => {
    if (edited && value !== null) onChange(edited.id, edited.part, value);
    setEdited(null);
  };
  const editorOf = (line: (typeof lines)[number]) =>
    edited?.id === line.id
      ? {
          of: edited.part,
          field: (
            <CellEditor
              key={edited.part}
              line={line}
              part={edited.part}
              label={t(edited.part === 'price' ? 'counter.changePrice' : 'counter.changeQuantity')}
              showUnit={display.showCartUnit}
              onDone={done}
              onScan={onScan}
            />
          ),
        }
      : null;
  const own = (id: number) => ({ isSelected: id === selectedLineId, isFlashing: id === flashingLine });

  return (
    // The digits of these amounts are grouped in lakhs and crores, whatever the currency.
    <DigitGroupsContext value="lakhs">
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: the screen hears the keys, wherever the focus is */}
      {/* biome-ignore lint/a11y/noStaticElementInteractions: as above */}
      <div className="roll" ref={list} tabIndex={-1} onClick={press}>
        {layout !== 'card' ? (
          <table className={layout}>
            <thead>
              <tr>
                {columns.map(({ id, head }) => (
                  <th key={id} className={id}>
                    {head}
                  </th>
                ))}
              </tr>
            </thead>
            <tbody>
              {lines.map((line, at) => (
                <LineRow key={line.id} line={line} at={at} columns={columns} editor={editorOf(line)} {...own(line.id)} />
              ))}
              {lines.length === 0 && (
                <tr>
                  <td colSpan={columns.length}>
                    <EmptyBill />
                  </td>
                </tr>
              )}
            </tbody>
          </table>
        ) : lines.length === 0 ? (
          <EmptyState icon={<Package />} title={t('counter.emptyAddByScan')} />
        ) : (
          <ol>
            {lines.map((line, at) => (
              <LineCard key={line.id} line={line} at={at} display={display} {...own(line.id)} />
            ))}
          </ol>
        )}
      </div>
    </DigitGroupsContext>
  );
});
