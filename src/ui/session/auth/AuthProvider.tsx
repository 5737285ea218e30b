import { createContext, type ReactNode, use, useEffect, useMemo, useState } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import { createSignOutNews } from '../cleanup/browser/signOutNews.ts';
import { clearLocalDataKeepingOpenBills } from '../cleanup/signOutCleanup.ts';
import type { SignOutNews } from '../cleanup/signOutNews.ts';
import { createPageLife } from '../life/browser/pageLife.ts';
import { type AuthActions, type AuthView, createAuth } from './auth.ts';

export interface Auth extends AuthView, AuthActions {
  readonly isAuthenticated: boolean;
}

const AuthContext = createContext<{ readonly auth: Auth; readonly news: SignOutNews } | null>(null);

export function AuthProvider({ children }: { readonly children: ReactNode }) {
  const shop = useShop();
  const [news] = useState(() => createSignOutNews(window));
  const [desk, view] = useDesk(() => createAuth({ shop, news, life: createPageLife(window) }));
  const value = useMemo(() => ({ auth: { ...desk, ...view, isAuthenticated: view.user !== null }, news }), [desk, view, news]);
  return <AuthContext value={value}>{children}</AuthContext>;
}

function useAuthContext() {
  const value = use(AuthContext);
  if (!value) throw new Error('useAuth must be used inside an <AuthProvider>');
  return value;
}

export const useAuth = (): Auth => useAuthContext().auth;

/** After a sign-out in another window, deletes what is left of the account in this one; `leave` then opens the sign-in page. */
export function useSignedOutElsewhere(leave: () => void): void {
  const { auth, news } = useAuthContext();
  const { store, session } = useShop();
  const { isAuthenticated } = auth;
  useEffect(() => {
    if (!isAuthenticated) return;
    return news.onSignedOutElsewhere(() => {
      clearLocalDataKeepingOpenBills(store, session);
      leave();
    });
  }, [isAuthenticated, news, store, session, leave]);
}
