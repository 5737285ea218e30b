// The columns of a bill's lines in the three layouts that are tables.

import type { ReactNode } from 'react';
import type { ShopMoney } from '../../../../base/money.ts';
import type { CounterTableLayout } from '../../../../base/settings/displayPreferences.ts';
import { Money } from '../../../../kit/data/Money.tsx';
import type { Translate } from '../../../../locales/translate.ts';
import type { ShownLine } from './shownLine.ts';
import type { LinePart } from './typedLine.ts';

export interface LineDisplay {
  readonly showCartSku: boolean;
  readonly showCartBarcode: boolean;
  readonly showCartUnit: boolean;
}

export interface LineColumn {
  readonly id: string;
  readonly head: string;
  /** `at` counts from 0. */
  readonly cell: (line: ShownLine, at: number) => ReactNode;
  /** What a press on this cell of the selected line edits. */
  readonly edits?: LinePart;
}

export interface ColumnWords {
  readonly t: Translate;
  readonly money: ShopMoney;
  readonly display: LineDisplay;
}

const NOTHING = '—';

export function quantityOf({ quantity, unit }: ShownLine, { showCartUnit }: LineDisplay): ReactNode {
  return (
    <span className="num">
      {quantity}
      {showCartUnit && <span className="u"> {unit}</span>}
    </span>
  );
}

export function lineColumns(layout: CounterTableLayout, { t, money, display }: ColumnWords): readonly LineColumn[] {
  const { toFixedMoney } = money;
  const amount = (value: number) => <Money amount={toFixedMoney(value)} />;
  const off = (value: number) => <Money className="bad" amount={`-${toFixedMoney(value)}`} />;
  const symbol = money.currencySymbol();

  const no = (head: string): LineColumn => ({ id: 'no', head, cell: (_, at) => at + 1 });
  const total = (head: string): LineColumn => ({ id: 'amount', head, cell: (line) => amount(line.amount) });
  const tax: LineColumn = { id: 'tax', head: t('counter.colTax'), cell: (line) => (line.tax === 0 ? NOTHING : amount(line.tax)) };
  const discount = (head: string): LineColumn => ({
    id: 'discount',
    head,
    cell: (line) => (line.discount === 0 ? NOTHING : off(line.discount)),
  });
  const price = (head: string): LineColumn => ({ id: 'price', head, cell: (line) => amount(line.price), edits: 'price' });
  const quantity = (head: string): LineColumn => ({
    id: 'quantity',
    head,
    cell: (line) => quantityOf(line, display),
    edits: 'quantity',
  });
  const code: LineColumn = { id: 'code', head: t('counter.colItemCode'), cell: (line) => line.code || NOTHING };

  if (layout === 'compact') {
    return [
      no('#'),
      {
        id: 'item',
        head: t('counter.colItem'),
        cell: (line) => (
          <>
            <bdi>{line.name}</bdi>
            {line.discount > 0 && (
              <small className="off">
                {off(line.discount)} {t('counter.discWord')}
              </small>
            )}
            {line.tax > 0 && (
              <small>
                {amount(line.tax)} {t('counter.taxWord')}
              </small>
            )}
          </>
        ),
      },
      code,
      price(t('counter.colPrice')),
      quantity(t('counter.colQty')),
      total(t('counter.colAmount')),
    ];
  }
  if (layout === 'professional') {
    return [
      no('#'),
      { id: 'item', head: t('columns.product'), cell: (line) => <bdi>{line.name}</bdi> },
      code,
      {
        id: 'priceQuantity',
        head: t('counter.colPriceQty'),
        cell: (line) => (
          <span className="num">
            {amount(line.price)} × {quantityOf(line, display)}
          </span>
        ),
      },
      discount(t('counter.colDisc')),
      tax,
      total(t('counter.colSubtotal')),
    ];
  }
  return [
    no(t('counter.colNo')),
    {
      id: 'item',
      head: t('counter.colItems'),
      cell: ({ name, barCode, skuCode }) => (
        <>
          <bdi>{name}</bdi>
          {display.showCartBarcode && barCode && <small>{`${t('counter.barcodeLabel')}: ${barCode}`}</small>}
          {display.showCartSku && skuCode && <small>{`${t('billing.sku')}: ${skuCode}`}</small>}
        </>
      ),
    },
    { id: 'mrp', head: t('counter.colMrp'), cell: (line) => amount(line.mrp) },
    price(`SP (${symbol})`),
    discount(t('counter.colDiscount')),
    tax,
    quantity(t('counter.colQuantity')),
    total(`${t('counter.colAmount')} (${symbol})`),
  ];
}
