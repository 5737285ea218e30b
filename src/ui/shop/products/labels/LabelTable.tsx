import { useMemo } from 'react';
import type { Product } from '../../../../rules/shop/products/productRecord.ts';
import { recordKeyOf } from '../../../../rules/shop/recordKey.ts';
import { useMoney } from '../../../base/ShopProvider.tsx';
import { EmptyList } from '../../../frame/pages/EmptyList.tsx';
import { Checkbox } from '../../../kit/choices/Checkbox.tsx';
import { type Column, DataTable } from '../../../kit/data/DataTable.tsx';
import { Money } from '../../../kit/data/Money.tsx';
import { Pager } from '../../../kit/data/Pager.tsx';
import { placeColumn } from '../../../kit/data/placeColumn.tsx';
import { NumberInput } from '../../../kit/fields/NumberInput.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { ProductSwatch } from '../ProductSwatch.tsx';
import { type LabelDesk, type LabelView, labelCountOf } from './labelDesk.ts';

const DASH = '—';
const NONE: readonly Product[] = [];

export function LabelTable({ view, desk }: { readonly view: LabelView; readonly desk: LabelDesk }) {
  const { t } = useLanguage();
  const columns = useColumns(view, desk);
  const { rows, before, page, totalPages, totalRecords, isLoading, chosen } = view;
  const hasFailed = rows === null && !isLoading;
  const keys = useMemo(() => new Set(chosen.keys()), [chosen]);
  const isNarrowed = view.sought !== '' || view.categoryId !== '';
  return (
    <DataTable
      label={t('catalog.products')}
      columns={columns}
      rows={hasFailed ? NONE : rows}
      keyOf={recordKeyOf}
      loading={isLoading}
      chosen={keys}
      onPress={desk.toggle}
      empty={
        <EmptyList
          none={t(isNarrowed ? 'labelprint.noProductsMatch' : 'billing.noProducts')}
          failed={hasFailed && t('labelprint.loadProductsFailed')}
          onRetry={desk.load}
        />
      }
      pager={
        totalPages > 1 && (
          <Pager
            page={page}
            pages={totalPages}
            onPage={desk.turnTo}
            text={t('labelprint.showing', { from: before + 1, to: before + (rows?.length ?? 0), total: totalRecords })}
            previous={t('labelprint.previous')}
            next={t('labelprint.next')}
          />
        )
      }
    />
  );
}

function useColumns({ rows, before, chosen }: LabelView, desk: LabelDesk): readonly Column<Product>[] {
  const { t } = useLanguage();
  const { formatMoney } = useMoney();
  return useMemo(() => {
    const onPage = (rows ?? NONE).filter((product) => chosen.has(recordKeyOf(product))).length;
    const isWhole = onPage > 0 && onPage === rows?.length;
    return [
      {
        id: 'chosen',
        head: (
          <Checkbox label={t('catalog.products')} checked={isWhole} some={onPage > 0 && !isWhole} onChange={desk.togglePage} />
        ),
        cell: (product) => (
          <Checkbox label={product.title} checked={chosen.has(recordKeyOf(product))} onChange={() => desk.toggle(product)} />
        ),
      },
      placeColumn(before),
      {
        id: 'product',
        head: t('columns.product'),
        fills: true,
        cell: (product) => (
          <span className="product">
            <ProductSwatch product={product} />
            <b className="cut" dir="auto">
              {product.title}
            </b>
          </span>
        ),
      },
      { id: 'sku', head: 'SKU', cell: ({ skuCode }) => <span className="num">{skuCode || DASH}</span> },
      {
        id: 'barcode',
        head: t('labelprint.barcode'),
        cell: ({ barCode }) => <span className="num">{barCode || DASH}</span>,
      },
      {
        id: 'price',
        head: t('labelprint.price'),
        end: true,
        cell: ({ sellingPrice }) => <Money amount={formatMoney(sellingPrice)} />,
      },
      {
        id: 'quantity',
        head: t('labelprint.qty'),
        end: true,
        cell: (product) => {
          const typed = chosen.get(recordKeyOf(product))?.quantity;
          return (
            <NumberInput
              aria-label={`${t('labelprint.qty')}: ${product.title}`}
              className="labelCount"
              size="row"
              kind="count"
              min={1}
              max={100}
              disabled={typed === undefined}
              value={typed ?? '1'}
              written={String(labelCountOf(typed ?? ''))}
              onChange={(quantity) => desk.setQuantity(product, quantity)}
            />
          );
        },
      },
    ];
  }, [t, formatMoney, rows, before, chosen, desk]);
}
