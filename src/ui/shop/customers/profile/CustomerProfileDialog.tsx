// The profile of one customer, over the list in which he was found: his account, his bills and his details.

import { type ReactNode, type RefObject, useEffect, useMemo, useRef } from 'react';
import type { Customer } from '../../../../rules/shop/customers/customerRecord.ts';
import { recordKeyOf } from '../../../../rules/shop/recordKey.ts';
import { useDates, useShop } from '../../../base/ShopProvider.tsx';
import type { OnNavigate } from '../../../base/screenData.ts';
import { ScreenId } from '../../../base/screenId.ts';
import { useDesk } from '../../../base/useDesk.tsx';
import { useSaid } from '../../../base/useSaid.tsx';
import { useTaxWord } from '../../../base/useTaxWord.tsx';
import { Drawer } from '../../../kit/over/Drawer.tsx';
import type { ToastRecord } from '../../../kit/over/Toast.tsx';
import { useLanguage } from '../../../locales/LanguageProvider.tsx';
import { AccountTab } from './AccountTab.tsx';
import { isOfDays } from './entryDays.ts';
import { OrdersTab } from './OrdersTab.tsx';
import { ProfileButtons } from './ProfileButtons.tsx';
import { ProfileDetailsTab } from './ProfileDetailsTab.tsx';
import { ProfileTabs } from './ProfileTabs.tsx';
import { createProfileDesk } from './profileDesk.ts';
import { createProfileShop, type ProfileShop } from './profileShop.ts';
import './profile.css';

export interface CustomerProfileDialogProps {
  readonly show: boolean;
  /** The customer as the list has him. When the list gets another record of the same customer, the open profile takes it over. */
  readonly customer: Customer | null;
  readonly onClose: () => void;
  readonly onEdit: (customer: Customer) => void;
  readonly onDelete: (customer: Customer) => void;
  readonly onNavigate: OnNavigate;
  readonly onToast: (toast: ToastRecord) => void;
  /** Called when the customer was read again after a payment, or after his collection day was set. */
  readonly onCustomerUpdated: (customer: Customer) => void;
  /** Where the focus goes when the profile closes; left out, it returns to where it was. */
  readonly finalFocus?: RefObject<HTMLElement | null>;
  /** The dialogs that open over the profile: the form, a question. */
  readonly children?: ReactNode;
}

export function CustomerProfileDialog({ show, customer, children, ...rest }: CustomerProfileDialogProps) {
  const shop = useShop();
  const [profileShop, known] = useDesk(() => createProfileShop(shop));
  useEffect(() => {
    if (show) profileShop.load();
  }, [show, profileShop]);
  useTaxWord();
  if (!show || customer === null) return children;
  return (
    <OpenProfile key={recordKeyOf(customer)} customer={customer} known={known} {...rest}>
      {children}
    </OpenProfile>
  );
}

interface OpenProfileProps extends Omit<CustomerProfileDialogProps, 'show' | 'customer'> {
  readonly customer: Customer;
  readonly known: ProfileShop;
}

function OpenProfile({ customer, known, finalFocus, children, ...to }: OpenProfileProps) {
  const { t } = useLanguage();
  const say = useSaid();
  const shop = useShop();
  const [desk, view] = useDesk(() =>
    createProfileDesk({
      ...shop,
      customer,
      tell: (type, said) => to.onToast({ type, message: say(said) }),
      onUpdated: to.onCustomerUpdated,
    }),
  );
  const taken = useRef(customer);
  useEffect(() => {
    if (taken.current === customer) return;
    taken.current = customer;
    desk.take(customer);
  }, [customer, desk]);
  const firstStop = useRef<HTMLElement>(null);
  const { isDateKeyInRange } = useDates();
  const { entries, range } = view;
  const shown = useMemo(
    () => entries.filter((entry) => isOfDays(entry, range, isDateKeyInRange)).length,
    [entries, range, isDateKeyInRange],
  );

  const { displayName, mobileNumber } = view.customer;
  return (
    <Drawer
      open
      className="profile"
      back={t('common.back')}
      onClose={to.onClose}
      initialFocus={firstStop}
      {...(finalFocus && { finalFocus })}
      title={
        <>
          <span dir="auto">{displayName}</span>
          {mobileNumber !== '' && (
            <small>
              <span className="num">{mobileNumber}</span>
            </small>
          )}
        </>
      }
      tools={<ProfileButtons customer={view.customer} {...to} />}
    >
      <div
        className="profileTabs"
        ref={(tabs) => {
          firstStop.current = tabs?.querySelector<HTMLElement>('[aria-pressed="true"]') ?? null;
        }}
      >
        <ProfileTabs view={view} desk={desk} entries={shown} />
      </div>
      {view.tab === 'ledger' && <AccountTab view={view} desk={desk} shown={shown} known={known} {...to} />}
      {view.tab === 'orders' && (
        <OrdersTab
          view={view}
          desk={desk}
          onOpen={({ salesOrderId }) => to.onNavigate(ScreenId.ORDER_DETAIL, { orderId: salesOrderId })}
        />
      )}
      {view.tab === 'details' && <ProfileDetailsTab customer={view.customer} />}
      {children}
    </Drawer>
  );
}
