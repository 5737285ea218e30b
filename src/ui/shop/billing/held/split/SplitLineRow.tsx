import type { Ref } from 'react';
import { classNames } from '../../../../kit/base/classNames.ts';
import { Money } from '../../../../kit/data/Money.tsx';
import { QuantityInput } from '../../../../kit/fields/QuantityInput.tsx';
import { Badge } from '../../../../kit/says/Badge.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import type { CartItem } from '../../cart/cartItem.ts';
import { isQuantitySplittable, quantityOnSplitBill, type SplitMoves } from './splitBill.ts';
import { canGiveBackOne, canTakeOne, moveLine, movePiece } from './splitMoves.ts';

export interface SplitLineRowProps {
  readonly item: CartItem;
  readonly moves: SplitMoves;
  /** The bill to which a press moves the line. */
  readonly selected: number;
  readonly bills: number;
  readonly formatCurrency: (amount: number) => string;
  readonly onMoves: (moves: SplitMoves) => void;
  /** The button that moves the line. */
  readonly ref?: Ref<HTMLButtonElement>;
}

export function SplitLineRow({ item, moves, selected, bills, formatCurrency, onMoves, ref }: SplitLineRowProps) {
  const { t } = useLanguage();
  const { name, quantity } = item;
  const inSelected = quantityOnSplitBill(item, moves, selected);
  const holders = Array.from({ length: bills }, (_, bill) => bill).filter((bill) => quantityOnSplitBill(item, moves, bill) > 0);
  const isMoved = holders.some((bill) => bill > 0);
  const isDivisible = isQuantitySplittable(item);
  const piece = (isThere: boolean, pieces: 1 | -1) =>
    isThere ? () => onMoves(movePiece(moves, item, selected, pieces)) : undefined;

  return (
    <li className={classNames('pickrow', inSelected > 0 && 'on')}>
      <button
        type="button"
        ref={ref}
        className="line"
        aria-pressed={inSelected > 0}
        onClick={() => onMoves(moveLine(moves, item, selected))}
      >
        <span>
          <b>{name}</b>
          <small className="muted">
            {isDivisible ? t('billing.splitInBill', { qty: quantity, moved: inSelected, num: selected + 1 }) : `× ${quantity}`}
          </small>
        </span>
        <Money amount={formatCurrency(item.lineTotal)} />
      </button>
      {isDivisible ? (
        <QuantityInput
          small
          label={name}
          quantity={String(inSelected)}
          lessLabel="−"
          moreLabel="+"
          onLess={piece(canGiveBackOne(moves, item, selected), -1)}
          onMore={piece(canTakeOne(moves, item), 1)}
        />
      ) : (
        <span className="nostep" />
      )}
      <Badge kind={isMoved ? 'info' : 'muted'}>
        {holders.length > 1
          ? t('billing.splitBillsN', { list: holders.map((bill) => bill + 1).join(', ') })
          : t('billing.splitBillTitle', { num: (holders[0] ?? 0) + 1 })}
      </Badge>
    </li>
  );
}
