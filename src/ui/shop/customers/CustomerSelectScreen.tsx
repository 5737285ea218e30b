// The customers of the shop on a whole page, to choose one for a waiting bill.

import { Plus } from 'lucide-react';
import { useEffect, useId, useState } from 'react';
import type { Customer } from '../../../rules/shop/customers/customerRecord.ts';
import { useMoney, useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import { classNames } from '../../kit/base/classNames.ts';
import { useAfter } from '../../kit/base/useAfter.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Money } from '../../kit/data/Money.tsx';
import { EmptyState } from '../../kit/empty/EmptyState.tsx';
import { useToast } from '../../kit/over/ToastProvider.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import { CustomerFormPanel } from './CustomerFormPanel.tsx';
import { searchByNameOrNumber } from './customerSearch.ts';
import { createPickDesk } from './pickDesk.ts';
import { RowSearch } from './RowSearch.tsx';
import { TallTable } from './TallTable.tsx';
import { totalDueOf } from './totalDue.ts';
import './customers.css';

export interface CustomerSelectScreenProps {
  readonly onSelectCustomer: (customer: Customer) => void;
  readonly onClose: () => void;
}

export default function CustomerSelectScreen({ onSelectCustomer, onClose }: CustomerSelectScreenProps) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const { showToast } = useToast();
  const { calls, log } = useShop();
  const [desk, view] = useDesk(() =>
    createPickDesk({
      calls: calls.customers,
      log,
      searchIn: searchByNameOrNumber,
      withNobody: false,
      current: null,
    }),
  );
  const [isAdding, setAdding] = useState(false);
  const id = useId();
  const { customers, rows, marked, state } = view;
  const isSlow = useAfter(state === 'loading');
  useEffect(() => void desk.load(), [desk]);

  const choose = (at: number) => {
    const customer = rows[at];
    if (customer) onSelectCustomer(customer);
  };
  const heads = [
    { text: t('columns.name') },
    { text: t('customers.address') },
    { text: t('customers.phoneEmail') },
    { text: t('customers.totalDue'), className: 'n' },
  ];

  return (
    <main className="customerSelect">
      <header>
        {hasPermission('ACCESS_CUSTOMER_CREATE') && (
          <Button kind="outline" onClick={() => setAdding(true)}>
            <Plus />
            {t('customers.create')}
          </Button>
        )}
        <h1>{t('customers.chooseCustomer')}</h1>
        <RowSearch id={id} label={t('customers.searchByNameOrPhone')} desk={desk} view={view} onChoose={choose} autoFocus />
      </header>
      {rows.length > 0 ? (
        <TallTable
          label={t('customers.chooseCustomer')}
          id={id}
          heads={heads}
          rows={rows}
          marked={marked}
          row={(at) => {
            const customer = rows[at];
            return (
              customer && (
                <CustomerLine
                  key={`${id}-${at}`}
                  id={`${id}-${at}`}
                  customer={customer}
                  isMarked={at === marked}
                  onChoose={() => choose(at)}
                />
              )
            );
          }}
        />
      ) : state === 'loading' ? (
        <p className="muted">{isSlow && t('customers.searchingCustomers')}</p>
      ) : (
        <EmptyState compact title={t(state === 'failed' ? 'customers.failedLoad' : 'customers.noCustomersFound')} />
      )}
      <footer>
        <Button kind="outline" onClick={onClose}>
          {t('customers.discard')}
        </Button>
      </footer>
      <CustomerFormPanel
        show={isAdding}
        editing={null}
        customers={customers}
        onClose={() => setAdding(false)}
        onSaved={(message, customer, _mode, complete) => {
          showToast(complete ? 'success' : 'error', message);
          onSelectCustomer(customer);
        }}
      />
    </main>
  );
}

interface CustomerLineProps {
  readonly id: string;
  readonly customer: Customer;
  readonly isMarked: boolean;
  readonly onChoose: () => void;
}

function CustomerLine({ id, customer, isMarked, onChoose }: CustomerLineProps) {
  const money = useMoney();
  const due = totalDueOf(customer);
  const { email } = customer;
  return (
    <tr
      id={id}
      className={classNames('opens', isMarked && 'marked')}
      data-uncovered="whole"
      aria-selected={isMarked}
      onClick={onChoose}
    >
      <td className="names cut" dir="auto">
        {customer.displayName || '-'}
      </td>
      <td className="cut" dir="auto">
        {customer.address ?? '-'}
      </td>
      <td className="cut">
        <span className="num">{customer.mobileNumber || '-'}</span>
        {email && ` / ${email}`}
      </td>
      <td className={classNames('n', money.hasAmount(due) ? 'bad' : 'muted')}>
        <Money amount={money.formatMoney(due)} />
      </td>
    </tr>
  );
}
