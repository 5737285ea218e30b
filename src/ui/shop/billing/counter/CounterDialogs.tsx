import type { RefObject } from 'react';
import { useCart } from '../cart/CartProvider.tsx';
import type { useGuardedCartActions } from '../cart/useGuardedCart.tsx';
import { BillCustomerPicker } from '../dialogs/BillCustomerPicker.tsx';
import { ChargesOfBill } from '../dialogs/ChargesOfBill.tsx';
import { DiscountOfBill } from '../dialogs/DiscountOfBill.tsx';
import { ProductQuestionDialog } from '../entry/ProductQuestionDialog.tsx';
import type { ShopLists } from '../shopData/shopLists.ts';
import type { Asked, CounterDesk } from './counterDesk.ts';
import { LineNumberDialog } from './lines/LineNumberDialog.tsx';
import type { LinePart } from './lines/typedLine.ts';

export interface CounterDialogsProps {
  readonly desk: CounterDesk;
  readonly asked: Asked | null;
  readonly bill: ReturnType<typeof useGuardedCartActions>;
  readonly lists: ShopLists;
  readonly onCustomersChanged: () => void;
  readonly onChange: (id: number, part: LinePart, value: number) => void;
  /** Called when a customer was chosen who is to owe this part of the payment. */
  readonly onCreditCustomer: (part: number) => void;
  readonly searchField: RefObject<HTMLInputElement | null>;
}

/** The dialog of the question about the bill that is open. */
export function CounterDialogs(props: CounterDialogsProps) {
  const { desk, asked, bill, lists, onCustomersChanged, onChange, onCreditCustomer, searchField } = props;
  const { items, setCustomer } = useCart();
  const close = desk.answered;
  const line = asked && 'id' in asked ? items.find(({ id }) => id === asked.id) : undefined;
  return (
    <>
      <BillCustomerPicker
        show={asked?.kind === 'customer'}
        customers={lists.customers}
        onSelect={(customer) => {
          setCustomer(customer);
          if (customer && asked?.kind === 'customer' && asked.forCredit !== undefined) onCreditCustomer(asked.forCredit);
        }}
        onClose={close}
        onCustomersChanged={onCustomersChanged}
        finalFocus={searchField}
      />
      {line && (asked?.kind === 'price' || asked?.kind === 'quantity') && (
        <LineNumberDialog
          key={asked.kind}
          part={asked.kind}
          line={line}
          onUpdate={(value) => {
            onChange(line.id, asked.kind, value);
            close();
          }}
          onClose={close}
        />
      )}
      {(asked?.kind === 'weight' || asked?.kind === 'modifiers') && (
        <ProductQuestionDialog question={asked} desk={desk} onClose={close} />
      )}
      {asked?.kind === 'discount' && <DiscountOfBill bill={bill} onClose={close} />}
      {asked?.kind === 'charges' && (
        <ChargesOfBill bill={bill} canRemove={bill.rights.canRemoveLine} charges={lists.charges} onClose={close} />
      )}
    </>
  );
}
