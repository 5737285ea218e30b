// Chooses the customer of a bill, or takes him off. The focus stays in the search field: letters search, arrows mark a row, Enter takes it.

import { Plus } from 'lucide-react';
import { type RefObject, useCallback, useDeferredValue, useEffect, useId, useLayoutEffect, useRef, useState } from 'react';
import type { Customer } from '../../../rules/shop/customers/customerRecord.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Dialog } from '../../kit/over/Dialog.tsx';
import { useToast } from '../../kit/over/ToastProvider.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import { CustomerFormPanel, type CustomerSaved } from './CustomerFormPanel.tsx';
import { searchByAnything } from './customerSearch.ts';
import { PickTable } from './PickTable.tsx';
import { createPickDesk } from './pickDesk.ts';
import { RowSearch } from './RowSearch.tsx';
import './customers.css';

export interface CustomerPickerProps {
  readonly show: boolean;
  /** The customer who is on the bill now. */
  readonly current: Customer | null;
  /** The customers that the screen has loaded already; without any, they are loaded here. */
  readonly customers?: readonly Customer[] | null;
  /** Called with null when the user chooses to have no customer on the bill. */
  readonly onSelect: (customer: Customer | null) => void;
  readonly onClose: () => void;
  /** Called when a customer was added or changed here. */
  readonly onCustomersChanged?: (changed: Customer) => void;
  /** Where the focus goes when the picker closes: at the till, the field that hears the scanner. Left out, it returns to where it was. */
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
  const [desk, view] = useDesk(() => {
    const made = createPickDesk({ calls: calls.customers, log, searchIn: searchByAnything, withNobody: true, current });
    if (customers?.length) made.take(customers); // so that the first render shows them
    return made;
  });
  const [form, setForm] = useState<{ readonly editing: Customer | null } | null>(null);
  const [changed, setChanged] = useState<Customer | null>(null);
  const field = useRef<HTMLInputElement>(null);
  const id = useId();
  const shown = useDeferredValue(view);
  const found = view.rows.length - 1;

  useLayoutEffect(() => {
    if (!customers?.length) desk.load();
    else if (customers !== desk.view().customers) desk.take(customers);
  }, [customers, desk]);
  useEffect(() => {
    if (changed) desk.load(changed); // in an effect, which doesn't run when he is chosen at once and the picker closes
  }, [changed, desk]);

  const choose = (row: number) => {
    const customer = view.rows[row];
    if (customer !== undefined) onSelect(customer);
  };
  const edit = useCallback((editing: Customer) => setForm({ editing }), []);
  const add = useCallback(() => setForm({ editing: null }), []);
  const mayAdd = hasPermission('ACCESS_CUSTOMER_CREATE');
  const mayEdit = hasPermission('ACCESS_CUSTOMER_EDIT');
  const saved: CustomerSaved = (message, customer, mode, complete) => {
    showToast(complete ? 'success' : 'error', message);
    setForm(null);
    setChanged(customer);
    onCustomersChanged?.(customer);
    if (mode === 'create') onSelect(customer);
  };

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
          {mayAdd && (
            <Button kind="outline" onClick={add}>
              <Plus />
              {t('billing.create')}
            </Button>
          )}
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
      <PickTable
        id={id}
        view={shown}
        current={current}
        onSelect={onSelect}
        onEdit={mayEdit ? edit : null}
        onAdd={mayAdd ? add : null}
      />
      <CustomerFormPanel
        show={form !== null}
        editing={form?.editing ?? null}
        customers={view.customers}
        onClose={() => setForm(null)}
        onSaved={saved}
        finalFocus={field}
      />
    </Dialog>
  );
}
