import { ChevronRight } from 'lucide-react';
import { useEffect, useId } from 'react';
import type { Customer } from '../../../../../rules/shop/customers/customerRecord.ts';
import { nameInitials } from '../../../../base/nameInitials.ts';
import { useShop } from '../../../../base/ShopProvider.tsx';
import { useDesk } from '../../../../base/useDesk.tsx';
import { classNames } from '../../../../kit/base/classNames.ts';
import { Button } from '../../../../kit/buttons/Button.tsx';
import { Avatar } from '../../../../kit/data/Avatar.tsx';
import { EmptyState } from '../../../../kit/empty/EmptyState.tsx';
import { ErrorAlert } from '../../../../kit/says/ErrorAlert.tsx';
import { ToolbarListSkeleton } from '../../../../kit/skeletons/ToolbarListSkeleton.tsx';
import { useLanguage } from '../../../../locales/LanguageProvider.tsx';
import { avatarColourOf } from '../../avatarColour.ts';
import { searchByNameOrNumber } from '../../customerSearch.ts';
import { createPickDesk } from '../../pickDesk.ts';
import { RowSearch } from '../../RowSearch.tsx';
import { TallTable } from '../../TallTable.tsx';

/** Finds the customer whose account to open, by name or number. Nobody is listed before something is typed. */
export function FindAccount({ onChoose }: { readonly onChoose: (customer: Customer) => void }) {
  const { t } = useLanguage();
  const { calls, log } = useShop();
  const [desk, view] = useDesk(() =>
    createPickDesk({ calls: calls.customers, log, searchIn: searchByNameOrNumber, withNobody: false, current: null }),
  );
  useEffect(() => void desk.load(), [desk]);
  const id = useId();
  const { rows, marked, search, state } = view;
  const isTyped = search.trim() !== '';
  const choose = (at: number) => {
    const customer = isTyped && rows[at];
    if (customer) onChoose(customer);
  };

  return (
    <div className="findAccount">
      <RowSearch id={id} label={t('customers.searchByNameOrPhone')} desk={desk} view={view} onChoose={choose} autoFocus />
      {state === 'failed' && (
        <div className="notRead">
          <ErrorAlert>{t('customers.failedLoad')}</ErrorAlert>
          <Button kind="outline" size="form" onClick={() => void desk.load()}>
            {t('customers.pointsRetry')}
          </Button>
        </div>
      )}
      {!isTyped && <EmptyState compact title={t('customers.typeToSearch')} />}
      {isTyped && state === 'loading' && <ToolbarListSkeleton count={3} showToolbar={false} />}
      {isTyped && state === 'ready' && rows.length === 0 && (
        <EmptyState compact title={t('customers.noCustomersFoundFor', { query: search })} />
      )}
      {isTyped && rows.length > 0 && (
        <TallTable
          label={t('customers.title')}
          id={id}
          heads={[{ text: t('columns.customer') }, { text: '' }]}
          rows={rows}
          marked={marked}
          row={(at) => {
            const customer = rows[at];
            if (!customer) return null;
            return (
              <FoundCustomer
                key={`${id}-${at}`}
                id={`${id}-${at}`}
                customer={customer}
                isMarked={at === marked}
                onChoose={() => choose(at)}
              />
            );
          }}
        />
      )}
    </div>
  );
}

interface FoundCustomerProps {
  readonly id: string;
  readonly customer: Customer;
  readonly isMarked: boolean;
  readonly onChoose: () => void;
}

function FoundCustomer({ id, customer, isMarked, onChoose }: FoundCustomerProps) {
  const { t } = useLanguage();
  const { displayName: name, mobileNumber } = customer;
  return (
    <tr
      id={id}
      className={classNames('opens', isMarked && 'marked')}
      data-uncovered="whole"
      aria-selected={isMarked}
      onClick={onChoose}
    >
      <td>
        <div className="who">
          <Avatar letters={nameInitials(name)} colour={avatarColourOf(name)} />
          <div>
            <b className="cut" dir="auto" title={name}>
              {name || '—'}
            </b>
            <small>
              <span className="num">{mobileNumber || '—'}</span>
            </small>
          </div>
        </div>
      </td>
      <td className="n">
        <span className="select">
          {t('customers.select')}
          <ChevronRight className="turn" />
        </span>
      </td>
    </tr>
  );
}
