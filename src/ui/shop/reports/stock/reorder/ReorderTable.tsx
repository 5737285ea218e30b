import { useCallback, useMemo, useState } from 'react';
import type { ReorderItem, ReorderReply } from '../../../../../rules/shop/reports/reorderReply.ts';
import { createBidiIsolate } from '../../../../base/numbers/bidi.ts';
import { useMoney } from '../../../../base/ShopProvider.tsx';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { type Column, DataTable } from '../../../../kit/data/DataTable.tsx';
import { reorderText } from '../../../../locales/features/reorder.ts';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { costText, lastsText, quantityWithUnit, reorderWhyText } from './reorderTexts.ts';

const NOTHING: ReadonlySet<string> = new Set();

/** `reply` is null while the list loads. Explanations that were opened stay open when a newer list comes. */
export function ReorderTable({ reply }: { readonly reply: ReorderReply | null }) {
  const { t, dir } = useLanguage();
  const [explained, setExplained] = useState(NOTHING);
  const turn = useCallback(
    (productId: string) =>
      setExplained((open) => new Set(open.has(productId) ? [...open].filter((id) => id !== productId) : [...open, productId])),
    [],
  );
  const isolate = useMemo(() => createBidiIsolate(() => dir === 'rtl'), [dir]);
  const columns = useColumns(reply, explained, turn);
  return (
    <DataTable
      label={reorderText(t, 'title')}
      columns={columns}
      rows={reply?.items ?? null}
      keyOf={keyOf}
      below={(item) => reply && explained.has(item.productId) && reorderWhyText(t, item, reply.settings, isolate)}
    />
  );
}

const keyOf = ({ productId }: ReorderItem) => productId;

function useColumns(
  reply: ReorderReply | null,
  explained: ReadonlySet<string>,
  turn: (productId: string) => void,
): readonly Column<ReorderItem>[] {
  const { t } = useLanguage();
  const { formatMoneyGrouped } = useMoney();
  const [canSeeCost, total] = [reply?.canSeeCost === true, reply?.totalEstCostDisplay ?? null];
  return useMemo(() => {
    const amount = (of: (item: ReorderItem) => number) => (item: ReorderItem) => <bdi>{quantityWithUnit(of(item), item)}</bdi>;
    const cost: Column<ReorderItem> = {
      id: 'cost',
      head: reorderText(t, 'colCost'),
      end: true,
      cell: (item) => <bdi>{costText(item, formatMoneyGrouped)}</bdi>,
      ...(total !== null && { total: <bdi>{total}</bdi> }),
    };
    return [
      {
        id: 'item',
        head: reorderText(t, 'colItem'),
        fills: true,
        cell: (item) => (
          <div className="reorder-item">
            <b className="cut" dir="auto">
              {item.title}
            </b>
            {item.reason === 'notEnoughSales' && <span className="tag">{reorderText(t, 'notEnoughSalesTag')}</span>}
            <Button kind="link" aria-expanded={explained.has(item.productId)} onClick={() => turn(item.productId)}>
              {reorderText(t, 'why')}
            </Button>
          </div>
        ),
        ...(canSeeCost && total !== null && { total: reorderText(t, 'total') }),
      },
      { id: 'stock', head: reorderText(t, 'colStock'), end: true, cell: amount(({ stock }) => stock) },
      { id: 'perDay', head: reorderText(t, 'colPerDay'), end: true, cell: amount(({ avgPerDay }) => avgPerDay) },
      { id: 'lasts', head: reorderText(t, 'colLasts'), end: true, cell: (item: ReorderItem) => lastsText(t, item.daysLeft) },
      { id: 'buy', head: reorderText(t, 'colBuy'), end: true, bold: true, cell: amount(({ suggestQty }) => suggestQty) },
      ...(canSeeCost ? [cost] : []),
    ];
  }, [t, formatMoneyGrouped, explained, turn, canSeeCost, total]);
}
