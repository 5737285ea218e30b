import type { ReorderItem } from '../../../../../rules/shop/reports/reorderReply.ts';
import { reorderText } from '../../../../locales/features/reorder.ts';
import { costText, type PrintedReorderList, quantityWithUnit, totalCostOf } from './reorderTexts.ts';

/** Rendered into a window of its own, which has no React context: everything comes as a prop. */
export function ReorderPaper({ reply, day, t, formatMoney }: PrintedReorderList) {
  const { items, canSeeCost } = reply;
  const total = totalCostOf(reply);
  return (
    <>
      <h1>{reorderText(t, 'title')}</h1>
      <p>{day}</p>
      <table>
        <thead>
          <tr>
            <th>{reorderText(t, 'colItem')}</th>
            <th>{reorderText(t, 'colStock')}</th>
            <th>{reorderText(t, 'colBuy')}</th>
            {canSeeCost && <th>{reorderText(t, 'colCost')}</th>}
          </tr>
        </thead>
        <tbody>
          {items.map((item) => (
            <Line key={item.productId} item={item} cost={canSeeCost && costText(item, formatMoney)} />
          ))}
        </tbody>
      </table>
      {total !== null && (
        <p>
          <b>
            {reorderText(t, 'total')}: <bdi dir="ltr">{total}</bdi>
          </b>
        </p>
      )}
    </>
  );
}

const Line = ({ item, cost }: { readonly item: ReorderItem; readonly cost: string | false }) => (
  <tr>
    <td>
      <bdi>{item.title}</bdi>
    </td>
    <td>
      <bdi>{quantityWithUnit(item.stock, item)}</bdi>
    </td>
    <td>
      <b>
        <bdi>{quantityWithUnit(item.suggestQty, item)}</bdi>
      </b>
    </td>
    {cost !== false && (
      <td>
        <bdi dir="ltr">{cost}</bdi>
      </td>
    )}
  </tr>
);
