import { useCart } from '../cart/CartProvider.tsx';
import type { GuardedCart } from '../cart/guardedCart.ts';
import { ExtraChargesDialog, type ExtraChargesDialogProps } from './ExtraChargesDialog.tsx';

export interface ChargesOfBillProps {
  readonly bill: Pick<GuardedCart, 'setExtraChargesByUser'>;
  readonly canRemove: boolean;
  /** What the shop has to choose from. */
  readonly charges: ExtraChargesDialogProps['availableCharges'];
  readonly onClose: () => void;
}

/** The extra charges of the bill in the cart. */
export function ChargesOfBill({ bill, canRemove, charges, onClose }: ChargesOfBillProps) {
  const { totals, extraCharges } = useCart();
  return (
    <ExtraChargesDialog
      availableCharges={charges}
      appliedCharges={extraCharges}
      subtotal={totals.grossPrice}
      canRemove={canRemove}
      onApply={(chosen) => bill.setExtraChargesByUser(chosen) && onClose()}
      onClose={onClose}
    />
  );
}
