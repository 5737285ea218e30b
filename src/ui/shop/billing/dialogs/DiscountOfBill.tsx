import { useCart } from '../cart/CartProvider.tsx';
import type { GuardedCart } from '../cart/guardedCart.ts';
import { OrderDiscountDialog } from './OrderDiscountDialog.tsx';

export interface DiscountOfBillProps {
  readonly bill: Pick<GuardedCart, 'setOrderDiscount'>;
  readonly onClose: () => void;
}

/** The discount of the bill in the cart. */
export function DiscountOfBill({ bill, onClose }: DiscountOfBillProps) {
  const { totals, orderDiscount } = useCart();
  return (
    <OrderDiscountDialog
      currentDiscount={orderDiscount}
      subtotal={totals.billDiscountBase}
      fixedSubtotal={totals.fixedDiscountBase}
      beforeTax
      onApply={(discount) => {
        bill.setOrderDiscount(discount);
        onClose();
      }}
      onRemove={() => {
        bill.setOrderDiscount(null);
        onClose();
      }}
      onClose={onClose}
    />
  );
}
