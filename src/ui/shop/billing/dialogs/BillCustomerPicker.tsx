import { useEffect, useEffectEvent } from 'react';
import { type Customer, isSameCustomer } from '../../../../rules/shop/customers/customerRecord.ts';
import { CustomerPicker, type CustomerPickerProps } from '../../customers/CustomerPicker.tsx';
import { useCart } from '../cart/CartProvider.tsx';

export interface BillCustomerPickerProps extends Pick<CustomerPickerProps, 'show' | 'customers' | 'onClose' | 'finalFocus'> {
  /** Puts him on the bill, where the screen has more to do than that. */
  readonly onSelect?: CustomerPickerProps['onSelect'];
  readonly onCustomersChanged?: () => unknown;
}

/** Who buys. Whoever corrects the number of the customer on the bill sees the new one there, without choosing him again. */
export function BillCustomerPicker({ onSelect, onClose, onCustomersChanged, finalFocus, ...rest }: BillCustomerPickerProps) {
  const { customer, setCustomer } = useCart();
  const choose = onSelect ?? setCustomer;
  const renew = useEffectEvent(() => onCustomersChanged?.());
  useEffect(() => {
    if (rest.show) renew(); // he may have been added, or have bought, since the list was read
  }, [rest.show]);
  const noteChange = (changed: Customer) => {
    if (customer && isSameCustomer(customer, changed)) setCustomer(changed, { suggested: true }); // who he is was not asked
    onCustomersChanged?.();
  };
  const close = () => {
    onClose();
    requestAnimationFrame(() => finalFocus?.current?.focus()); // the bill has another button for him now than before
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
