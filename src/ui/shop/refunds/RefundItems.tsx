import { memo } from 'react';
import type { BillItem } from '../../../rules/shop/receipts/billRecord.ts';
import { useMoney } from '../../base/ShopProvider.tsx';
import { Sheet } from '../../frame/pages/Sheet.tsx';
import { classNames } from '../../kit/base/classNames.ts';
import { Checkbox } from '../../kit/choices/Checkbox.tsx';
import { Money } from '../../kit/data/Money.tsx';
import { QuantityInput } from '../../kit/fields/QuantityInput.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import type { RefundDesk } from './refundDesk.ts';
import { isFullRefund, isOpen, type RefundLineState, type RefundLines } from './refundLines.ts';
import type { RefundPreview } from './refundPreview.ts';

export interface RefundItemsProps {
  readonly sold: readonly BillItem[];
  readonly lines: RefundLines;
  readonly preview: RefundPreview;
  readonly desk: Pick<RefundDesk, 'tick' | 'tickAll' | 'count'>;
}

/** Memoized, so that typing the reason doesn't render the lines again. */
export const RefundItems = memo(function RefundItems({ sold, lines, preview, desk }: RefundItemsProps) {
  const { t } = useLanguage();
  return (
    <Sheet
      flush
      title={t('orders.selectItemsToRefund')}
      note={t('orders.itemsOfCount', { selected: preview.selectedCount, total: lines.filter(isOpen).length })}
      end={
        <Checkbox checked={isFullRefund(lines)} onChange={desk.tickAll}>
          {t('orders.selectAllFullRefund')}
        </Checkbox>
      }
    >
      <table className="data-table refundItems">
        <thead>
          <tr>
            <th scope="col">{t('orders.item')}</th>
            <th scope="col" className="n">
              {t('orders.available')}
            </th>
            <th scope="col">{t('orders.refundQty')}</th>
            <th scope="col" className="n">
              {t('orders.amount')}
            </th>
          </tr>
        </thead>
        <tbody>
          {sold.map((item, at) => {
            const line = lines[at];
            // biome-ignore lint/suspicious/noArrayIndexKey: the lines of a sale stay where they are
            return line && <Row key={at} at={at} sold={item} line={line} amount={preview.lineAmounts[at] ?? null} desk={desk} />;
          })}
        </tbody>
      </table>
    </Sheet>
  );
});

interface RowProps extends Pick<RefundItemsProps, 'desk'> {
  readonly at: number;
  readonly sold: BillItem;
  readonly line: RefundLineState;
  readonly amount: number | null;
}

/** Memoized: a tap changes one row, and a bill may have 300. */
const Row = memo(function Row({ at, sold, line, amount, desk }: RowProps) {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  const { availableQty, selected, quantity, isWeightBased } = line;
  const { modifiers } = sold;
  const name = sold.itemName || '—';
  const isPart = isOpen(line) && availableQty < sold.quantity;
  return (
    <tr className={classNames(selected && 'sel', !isOpen(line) && 'gone')}>
      <td className="what">
        <Checkbox
          checked={selected}
          disabled={!isOpen(line)}
          onChange={() => desk.tick(at)}
          help={
            <>
              <Money amount={formatMoney(sold.price)} /> {t('orders.each')}
              {modifiers.length > 0 && (
                <>
                  {' • '}
                  <bdi>+{modifiers.map((modifier) => modifier.name).join(', ')}</bdi>
                </>
              )}
            </>
          }
        >
          <b>
            <bdi>{name}</bdi>
          </b>
          {!isOpen(line) && <span className="tag">{t('orders.fullyRefunded')}</span>}
        </Checkbox>
      </td>
      <td className="n num">
        {availableQty}
        {isPart && <span className="of"> {t('orders.ofQty', { qty: String(sold.quantity) })}</span>}
      </td>
      <td>
        {isWeightBased ? (
          <span className="whole">{t('orders.fullRefundOnly')}</span>
        ) : (
          <div inert={!selected}>
            <QuantityInput
              small
              label={`${t('orders.refundQty')}: ${name}`}
              quantity={String(quantity)}
              lessLabel="−"
              moreLabel="+"
              onLess={selected && quantity > 1 ? () => desk.count(at, -1) : undefined}
              onMore={selected && quantity < availableQty ? () => desk.count(at, 1) : undefined}
            />
          </div>
        )}
      </td>
      <td className="n">
        {amount === null ? (
          '—'
        ) : (
          <b>
            <Money amount={formatMoney(amount)} />
          </b>
        )}
      </td>
    </tr>
  );
});
