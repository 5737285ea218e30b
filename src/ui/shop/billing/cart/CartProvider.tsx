import { createContext, type ReactNode, use, useMemo } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useDesk } from '../../../base/useDesk.tsx';
import { type Cart, type CartScope, createCart } from './cart.ts';
import type { CartDraft } from './cartDrafts.ts';

export interface CartContextValue extends CartDraft, Pick<Cart, 'change' | 'clearCart'> {}

const CartContext = createContext<CartContextValue | null>(null);

/** For one sign-in to one business; another one gets a cart of its own. */
export function CartProvider({ children, ...scope }: CartScope & { readonly children: ReactNode }) {
  const { session, store } = useShop();
  const [{ change, clearCart }, bill] = useDesk(() => createCart({ session, store, ...scope }));
  const value = useMemo(() => ({ ...bill, change, clearCart }), [bill, change, clearCart]);
  return <CartContext value={value}>{children}</CartContext>;
}

export function useCart(): CartContextValue {
  const cart = use(CartContext);
  if (!cart) throw new Error('useCart must be used inside a <CartProvider>');
  return cart;
}
