// After a sign-in, a sign-out or a switch of shops, the register, the cart and the screens are created anew, so that the next cashier
// neither sees the previous one's bill nor sells on his shift.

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
