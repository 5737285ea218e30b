// The rows of the customer picker. They may be rendered a moment after the letter that found them, so that typing never waits for them.

import { Plus } from 'lucide-react';
import { memo } from 'react';
import { type Customer, isSameCustomer } from '../../../rules/shop/customers/customerRecord.ts';
import { useAfter } from '../../kit/base/useAfter.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { EmptyState } from '../../kit/empty/EmptyState.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { CustomerRow, WalkInRow } from './CustomerRow.tsx';
import type { PickView } from './pickDesk.ts';
import { TallTable } from './TallTable.tsx';

export interface PickTableProps {
  /** The id of the table. Each row has an id that is made of this one and its place. */
  readonly id: string;
  readonly view: PickView;
  readonly current: Customer | null;
  readonly onSelect: (customer: Customer | null) => void;
  /**
   * This and `onAdd` are null for a user without the right. Both must stay the same functions between renders, or `memo` renders all rows
   * again.
   */
  readonly onEdit: ((customer: Customer) => void) | null;
  readonly onAdd: (() => void) | null;
}

export const PickTable = memo(function PickTable({ id, view, current, onSelect, onEdit, onAdd }: PickTableProps) {
  const { t } = useLanguage();
  const { customers, rows, marked, search, state } = view;
  const isFirstLoad = state === 'loading' && customers.length === 0;
  const isSlow = useAfter(isFirstLoad);
  if (isFirstLoad) return <p className="muted">{isSlow && t('common.loading')}</p>;

  const row = (at: number) => {
    const customer = rows[at] ?? null;
    const pick = { id: `${id}-${at}`, isMarked: at === marked, onChoose: () => onSelect(customer) };
    if (!customer) return <WalkInRow key={pick.id} {...pick} isCurrent={current === null} />;
    return (
      <CustomerRow
        key={pick.id}
        {...pick}
        customer={customer}
        isCurrent={isSameCustomer(current, customer)}
        onEdit={onEdit && (() => onEdit(customer))}
      />
    );
  };
  const heads = [
    { text: t('columns.customer') },
    { text: t('billing.address'), className: 'roomy' },
    { text: t('billing.contact'), className: 'roomy' },
    { text: t('columns.balance'), className: 'n' },
    { text: '' },
  ];
  const foundNobody = state === 'ready' && rows.length === 1 && search.trim() !== '';
  return (
    <>
      <TallTable label={t('billing.chooseCustomer')} id={id} heads={heads} rows={rows} marked={marked} row={row} />
      {state === 'failed' && <EmptyState compact title={t('customers.failedLoad')} />}
      {foundNobody && (
        <EmptyState compact title={t('billing.noCustomersFound', { query: search })}>
          {onAdd && (
            <Button kind="outline" onClick={onAdd}>
              <Plus />
              {t('billing.createNewCustomer')}
            </Button>
          )}
        </EmptyState>
      )}
    </>
  );
});
