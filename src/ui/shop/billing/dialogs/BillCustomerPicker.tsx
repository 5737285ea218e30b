import { useEffect, useEffectEvent } from 'react';
import { type Customer, isSameCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { CustomerPicker, type CustomerPickerProps } from '../../customers/CustomerPicker.tsx';
import { useCart } from '../cart/CartProvider.tsx';

export interface BillCustomerPickerProps extends Pick<CustomerPickerProps, 'show' | 'customers' | 'onClose' | 'finalFocus'> {
  /** Replaces `setCustomer` where the screen has more to do for a chosen customer. */
  readonly onSelect?: CustomerPickerProps['onSelect'];
  readonly onCustomersChanged?: () => unknown;
}

/** Chooses the customer of the bill. When the details of that customer are corrected here, the bill shows them at once. */
export function BillCustomerPicker({ onSelect, onClose, onCustomersChanged, finalFocus, ...rest }: BillCustomerPickerProps) {
  const { customer, setCustomer } = useCart();
  const choose = onSelect ?? setCustomer;
  const renew = useEffectEvent(() => onCustomersChanged?.());
  useEffect(() => {
    if (rest.show) renew(); // he may have been added, or have bought, since the list was read
  }, [rest.show]);
  const noteChange = (changed: Customer) => {
    if (customer && isSameCustomer(customer, changed)) setCustomer(changed, { suggested: true }); // new details don't confirm who he is
    onCustomersChanged?.();
  };
  const close = () => {
    onClose();
    requestAnimationFrame(() => finalFocus?.current?.focus()); // choosing a customer replaces the button that opened the picker
  };
  return (
    <CustomerPicker
      {...rest}
      current={customer}
      onSelect={(chosen) => {
        choose(chosen);
        close();
      }}
      onClose={close}
      onCustomersChanged={noteChange}
    />
  );
}
