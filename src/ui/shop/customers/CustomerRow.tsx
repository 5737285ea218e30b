import { Pencil } from 'lucide-react';
import type { Customer } from '../../../rules/shop/customers/customerRecord.ts';
import { nameInitials } from '../../base/nameInitials.ts';
import { useMoney } from '../../base/ShopProvider.tsx';
import { classNames } from '../../kit/base/classNames.ts';
import { Button } from '../../kit/buttons/Button.tsx';
import { Avatar } from '../../kit/data/Avatar.tsx';
import { Money } from '../../kit/data/Money.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { avatarColourOf } from './avatarColour.ts';
import { balanceLook } from './balanceLook.ts';

export interface PickRowProps {
  readonly id: string;
  /** This customer is on the bill now. */
  readonly isCurrent: boolean;
  readonly isMarked: boolean;
  readonly onChoose: () => void;
}

export interface CustomerRowProps extends PickRowProps {
  readonly customer: Customer;
  /** Null for a user who may not change customers. */
  readonly onEdit: (() => void) | null;
}

const rowProps = ({ id, isCurrent, isMarked, onChoose }: PickRowProps) => ({
  id,
  className: classNames('opens', isCurrent && 'sel', isMarked && 'marked'),
  'data-uncovered': 'whole',
  'aria-selected': isMarked,
  onClick: onChoose,
});

export function CustomerRow({ customer, onEdit, ...pick }: CustomerRowProps) {
  const { t } = useLanguage();
  const { displayName: name, email } = customer;
  return (
    <tr {...rowProps(pick)}>
      <td>
        <div className="who">
          <Avatar letters={nameInitials(name)} colour={avatarColourOf(name)} ticked={pick.isCurrent} />
          <div>
            <b className="cut" dir="auto" title={name}>
              {name}
            </b>
            <small>
              <span className="num">{customer.mobileNumber || '—'}</span>
            </small>
          </div>
        </div>
      </td>
      <td className="cut roomy" dir="auto">
        {customer.address ?? '—'}
      </td>
      <td className="cut roomy" dir="auto">
        {email && `✉ ${email}`}
      </td>
      <td className="n">
        <Balance balance={customer.totalBalance} />
      </td>
      <td>
        {onEdit && (
          <Button
            kind="text"
            aria-label={t('common.edit')}
            title={t('common.edit')}
            tabIndex={pick.isMarked ? 0 : -1}
            onClick={(event) => {
              event.stopPropagation(); // the row would choose the customer
              onEdit();
            }}
          >
            <Pencil />
          </Button>
        )}
      </td>
    </tr>
  );
}

export function WalkInRow(pick: PickRowProps) {
  const { t } = useLanguage();
  return (
    <tr {...rowProps(pick)}>
      <td>
        <div className="who">
          <Avatar letters="WI" ticked={pick.isCurrent} />
          <div>
            <b className="cut">{t('billing.walkInCustomer')}</b>
            <small className="cut">{t('billing.noCustomerLinked')}</small>
          </div>
        </div>
      </td>
      <td className="roomy">—</td>
      <td className="roomy">—</td>
      <td />
      <td />
    </tr>
  );
}

function Balance({ balance }: { readonly balance: number }) {
  const { t } = useLanguage();
  const money = useMoney();
  if (!money.hasAmount(balance)) return <span className="muted">{t('billing.settled')}</span>;
  const look = balanceLook(balance);
  return (
    <>
      <b className={look}>
        <Money amount={money.formatMoney(Math.abs(balance))} />
      </b>
      <small className={look}>{t(balance < 0 ? 'billing.toReceive' : 'billing.toPay')}</small>
    </>
  );
}
