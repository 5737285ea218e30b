// Puts a customer on the bill, or takes him off it. The focus stays in the search field: letters find, the arrows mark, Enter takes him.

import { Plus } from 'lucide-react';
import { type RefObject, useEffect, useId, useLayoutEffect, useRef, useState } from 'react';
import type { CustomerRecord } from '../../../contracts/records.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import { useAfter } from '../../kit/base/useAfter.tsx';
import { EmptyState } from '../../kit/empty/EmptyState.tsx';
import { Button } from '../../kit/keys/Button.tsx';
import { Dialog } from '../../kit/over/Dialog.tsx';
import { useToast } from '../../kit/over/ToastProvider.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import { CustomerFormPanel, type CustomerSaved } from './CustomerFormPanel.tsx';
import { CustomerRow, WalkInRow } from './CustomerRow.tsx';
import { searchByAnything } from './customerSearch.ts';
import { createPickDesk, isSameCustomer } from './pickDesk.ts';
import { RowSearch } from './RowSearch.tsx';
import { TallTable } from './TallTable.tsx';
import './customers.css';

export interface CustomerPickerProps {
  readonly show: boolean;
  /** Who is on the bill now. */
  readonly current: CustomerRecord | null;
  /** Those whom the screen has read already; without any, they are read here. */
  readonly customers?: readonly CustomerRecord[] | null;
  /** Null: nobody in particular. */
  readonly onSelect: (customer: CustomerRecord | null) => void;
  readonly onClose: () => void;
  /** One was added or edited here. */
  readonly onCustomersChanged?: () => void;
  /** Where the focus goes after: at the till the field that hears the scanner. Else back to where it was. */
  readonly finalFocus?: RefObject<HTMLElement | null>;
}

export function CustomerPicker({ show, ...rest }: CustomerPickerProps) {
  return show && <OpenPicker {...rest} />;
}

function OpenPicker({
  current,
  customers,
  onSelect,
  onClose,
  onCustomersChanged,
  finalFocus,
}: Omit<CustomerPickerProps, 'show'>) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const { showToast } = useToast();
  const { calls, log } = useShop();
  const [desk, view] = useDesk(() =>
    createPickDesk({ calls: calls.customers, log, searchIn: searchByAnything, withNobody: true, current }),
  );
  const [form, setForm] = useState<{ readonly editing: CustomerRecord | null } | null>(null);
  const [changed, setChanged] = useState<CustomerRecord | null>(null);
  const field = useRef<HTMLInputElement>(null);
  const id = useId();
  const { customers: all, rows, marked, search, state } = view;
  const isFirstLoad = state === 'loading' && all.length === 0;
  const isSlow = useAfter(isFirstLoad);
  const found = rows.length - 1;

  useLayoutEffect(() => {
    setForm(null);
    if (customers?.length) desk.take(customers);
    else desk.load();
  }, [customers, desk]);
  useEffect(() => {
    if (changed) desk.load(changed); // not when he is chosen at once, and this closes
  }, [changed, desk]);

  const choose = (row: number) => {
    const customer = rows[row];
    if (customer !== undefined) onSelect(customer);
  };
  const saved: CustomerSaved = (message, customer, mode, complete) => {
    showToast(complete ? 'success' : 'error', message);
    setForm(null);
    setChanged(customer);
    onCustomersChanged?.();
    if (mode === 'create') onSelect(customer);
  };
  const add = (text: string) =>
    hasPermission('ACCESS_CUSTOMER_CREATE') && (
      <Button kind="outline" onClick={() => setForm({ editing: null })}>
        <Plus />
        {text}
      </Button>
    );
  const mayEdit = hasPermission('ACCESS_CUSTOMER_EDIT');

  const row = (at: number) => {
    const customer = rows[at];
    const pick = { id: `${id}-${at}`, isMarked: at === marked, onChoose: () => choose(at) };
    if (!customer) return <WalkInRow key="" {...pick} isCurrent={current === null} />;
    return (
      <CustomerRow
        key={pick.id}
        {...pick}
        customer={customer}
        isCurrent={isSameCustomer(current, customer)}
        onEdit={mayEdit ? () => setForm({ editing: customer }) : null}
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

  return (
    <Dialog
      open
      width="wide"
      className="customerPicker"
      onClose={onClose}
      title={t('billing.chooseCustomer')}
      initialFocus={field}
      {...(finalFocus && { finalFocus })}
      tools={
        <>
          <RowSearch ref={field} id={id} label={t('billing.searchCustomer')} desk={desk} view={view} onChoose={choose} />
          {add(t('billing.create'))}
        </>
      }
      footer={
        <>
          <span className="grow muted" role="status">
            {t(found === 1 ? 'billing.customerCountOne' : 'billing.customerCountMany', { count: found })}
          </span>
          <Button kind="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
        </>
      }
    >
      {isFirstLoad ? (
        <p className="muted">{isSlow && t('common.loading')}</p>
      ) : (
        <TallTable label={t('billing.chooseCustomer')} id={id} heads={heads} rows={rows} marked={marked} row={row} />
      )}
      {state === 'failed' && <EmptyState compact title={t('customers.failedLoad')} />}
      {state === 'ready' && found === 0 && search.trim() !== '' && (
        <EmptyState compact title={t('billing.noCustomersFound', { query: search })}>
          {add(t('billing.createNewCustomer'))}
        </EmptyState>
      )}
      <CustomerFormPanel
        show={form !== null}
        editing={form?.editing ?? null}
        customers={all}
        onClose={() => setForm(null)}
        onSaved={saved}
        finalFocus={field}
      />
    </Dialog>
  );
}
