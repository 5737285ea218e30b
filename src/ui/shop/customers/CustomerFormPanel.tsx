// The form for a new customer or a known one, in a panel beside the screen that opens it. It starts afresh each time it is opened.

import { type RefObject, useEffect, useRef } from 'react';
import type { Customer } from '../../../rules/shop/customers/customerRecord.ts';
import { recordKeyOf } from '../../../rules/shop/recordKey.ts';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import { useSaid } from '../../base/useSaid.tsx';
import { useAfter } from '../../kit/base/useAfter.tsx';
import { Button } from '../../kit/buttons/Button.tsx';
import { Drawer } from '../../kit/over/Drawer.tsx';
import { OverlayLoader } from '../../kit/over/OverlayLoader.tsx';
import { ErrorAlert } from '../../kit/says/ErrorAlert.tsx';
import { useLanguage } from '../../locales/LanguageProvider.tsx';
import { useAuth } from '../../session/auth/AuthProvider.tsx';
import { AccountFields } from './AccountFields.tsx';
import { createCustomerDesk } from './customerDesk.ts';
import { OtherFields } from './OtherFields.tsx';
import { PersonFields } from './PersonFields.tsx';
import './customers.css';

/** `message` says what was saved. When `complete` is false, it also says what was not. */
export type CustomerSaved = (message: string, customer: Customer, mode: 'create' | 'update', complete: boolean) => void;

export interface CustomerFormPanelProps {
  readonly show: boolean;
  /** Null for a new customer. */
  readonly editing: Customer | null;
  readonly onClose: () => void;
  /** The panel stays open until the component that opened it closes it. */
  readonly onSaved: CustomerSaved;
  /** The customers that the screen knows, to warn when a phone number already belongs to one of them. */
  readonly customers?: readonly Customer[];
  /** Where the focus goes when the panel closes; left out, it returns to where it was. */
  readonly finalFocus?: RefObject<HTMLElement | null>;
}

export function CustomerFormPanel({ show, ...rest }: CustomerFormPanelProps) {
  return show && <OpenForm key={rest.editing ? recordKeyOf(rest.editing) : ''} {...rest} />;
}

function OpenForm({ editing, onClose, onSaved, customers = [], finalFocus }: Omit<CustomerFormPanelProps, 'show'>) {
  const { t } = useLanguage();
  const { hasPermission } = useAuth();
  const shop = useShop();
  const [desk, { form, busy, reasons, wrong }] = useDesk(() =>
    createCustomerDesk(editing, { ...shop, calls: shop.calls.customers }),
  );
  const takesLong = useAfter(busy);
  const fields = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (wrong.length > 0) fields.current?.querySelector<HTMLElement>('.fld.error :is(input, textarea, .pick)')?.focus();
  }, [wrong]);

  const maySave = hasPermission(editing ? 'ACCESS_CUSTOMER_EDIT' : 'ACCESS_CUSTOMER_CREATE');
  const mayWriteLedger = hasPermission('ACCESS_CUSTOMER_LEDGER_CREATE');
  const say = useSaid();
  const save = async () => {
    const saved = maySave && (await desk.save({ mayWriteLedger }));
    if (!saved) return;
    const { customer, openingRefused } = saved;
    const done = t(editing ? 'customers.customerUpdated' : 'customers.customerCreated', { name: customer.displayName });
    const message = openingRefused ? t('customers.openingBalanceFailed', { message: say(openingRefused) }) : done;
    onSaved(message, customer, editing ? 'update' : 'create', openingRefused === null);
  };
  const given = { form, fill: desk.fill, isWrong: (field: string) => wrong.includes(field) };

  return (
    <Drawer
      open
      className="customerForm"
      onClose={onClose}
      {...(finalFocus && { finalFocus })}
      title={t(editing ? 'customers.editCustomer' : 'customers.addCustomer')}
      footer={
        <>
          <Button kind="outline" disabled={busy} onClick={onClose}>
            {t('common.cancel')}
          </Button>
          {maySave && (
            <Button kind="next" busy={busy} busyText={t('customers.saving')} onClick={save}>
              {t(editing ? 'customers.update' : 'customers.create')}
            </Button>
          )}
        </>
      }
    >
      {reasons.length > 0 && <ErrorAlert>{say(...reasons)}</ErrorAlert>}
      <div className="parts" ref={fields}>
        <PersonFields {...given} editing={editing} customers={customers} />
        <AccountFields {...given} asksOpening={editing === null && mayWriteLedger} />
        <OtherFields {...given} maySave={maySave} />
      </div>
      <OverlayLoader show={takesLong} text={t(editing ? 'customers.updating' : 'customers.creating')} />
    </Drawer>
  );
}
