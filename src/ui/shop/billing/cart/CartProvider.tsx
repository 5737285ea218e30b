import { createContext, type ReactNode, use, useMemo } from 'react';
import { useShop } from '../../../base/ShopProvider.tsx';
import { useDesk } from '../../../base/useDesk.tsx';
import { type Cart, type CartScope, createCart } from './cart.ts';
import type { CartView } from './cartBill.ts';

/** What lies in the cart now, and what can be done with it. */
export type CartContextValue = Cart & CartView;

const CartContext = createContext<CartContextValue | null>(null);

/** Holds the cart of one sign-in to one business; another sign-in or business gets a new cart. */
export function CartProvider({ children, ...scope }: CartScope & { readonly children: ReactNode }) {
  const shop = useShop();
  const [cart, view] = useDesk(() => createCart({ shop, ...scope }));
  const value = useMemo(() => ({ ...cart, ...view }), [cart, view]);
  return <CartContext value={value}>{children}</CartContext>;
}

export function useCart(): CartContextValue {
  const cart = use(CartContext);
  if (!cart) throw new Error('useCart must be used inside a <CartProvider>');
  return cart;
}
