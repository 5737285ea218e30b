// A sign-in, a sign-out and a change of shop each begin with a register, a cart and screens of their own: nothing of one cashier's bill is
// left on the screen for the next, and nobody sells on another's shift.

import { type ReactNode, useEffect } from 'react';
import { useShop } from '../base/ShopProvider.tsx';
import { useAuth } from '../session/auth/AuthProvider.tsx';
import { CartProvider } from '../shop/billing/cart/CartProvider.tsx';
import { businessDraftTag, draftTagOf, dropBusinessDrafts } from '../shop/billing/cart/cartDrafts.ts';
import { ShopDataProvider } from '../shop/billing/shopData/ShopDataProvider.tsx';
import { ShiftProvider } from '../shop/shifts/ShiftProvider.tsx';

export function SessionScope({ children }: { readonly children: ReactNode }) {
  const { store } = useShop();
  const { user, selectedBusiness } = useAuth();
  const isSignedIn = user !== null;
  const businessId = String(selectedBusiness?.businessId ?? '');
  const sessionKey = `${user?.token ?? 'signed-out'}|${businessId}`;

  useEffect(() => {
    if (!isSignedIn) dropBusinessDrafts(store);
  }, [isSignedIn, store]);

  return (
    <ShiftProvider key={sessionKey}>
      <ShopDataProvider>
        <CartProvider draftTag={draftTagOf(sessionKey)} backupTag={isSignedIn ? businessDraftTag(businessId) : ''}>
          {children}
        </CartProvider>
      </ShopDataProvider>
    </ShiftProvider>
  );
}
