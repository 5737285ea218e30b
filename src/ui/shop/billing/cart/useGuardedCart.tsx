import { type BillPermission, billRightsOf } from '../../../../rules/session/billRights.ts';
import { useAuth } from '../../../session/auth/AuthProvider.tsx';
import { useCart } from './CartProvider.tsx';
import { guardCart } from './guardedCart.ts';

/** `onDenied` gets the code of the right that is missing. */
export function useGuardedCartActions(onDenied: (code: BillPermission) => void) {
  const cart = useCart();
  const { hasPermission } = useAuth();
  const rights = billRightsOf(hasPermission);
  return { rights, ...guardCart(cart, rights, onDenied) };
}
