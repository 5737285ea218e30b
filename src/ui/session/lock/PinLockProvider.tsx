import { createContext, type ReactNode, use, useEffect, useLayoutEffect, useMemo, useState } from 'react';
import { useShop } from '../../base/ShopProvider.tsx';
import { useDesk } from '../../base/useDesk.tsx';
import type { LockableProps } from '../../kit/base/Lockable.tsx';
import { useAuth } from '../auth/AuthProvider.tsx';
import { announceLock } from '../cleanup/browser/signOutNews.ts';
import { createPageLife } from '../life/browser/pageLife.ts';
import { createPinHasher } from '../pin/pinHash.ts';
import { createKeyGate } from './browser/keyGate.ts';
import { PinLockOverlay } from './PinLockOverlay.tsx';
import { createPinLock, LockStage, type PinLockActions } from './pinLock.ts';

export interface PinLock extends PinLockActions {
  /** False when the page can't store PINs, and while nobody is signed in. */
  readonly supported: boolean;
  readonly hasPin: boolean;
  readonly locked: boolean;
  /** 0 when the till never locks by itself. */
  readonly idleMinutes: number;
}

type LockScreen = Omit<LockableProps, 'children'>;

const PinLockContext = createContext<{ readonly pinLock: PinLock; readonly screen: LockScreen } | null>(null);

interface PinLockProviderProps {
  /** Called when a user can't unlock and signs out instead. Must always be the same function, or everything below renders again. */
  readonly onLeave: () => void;
  readonly children: ReactNode;
}

/** Stands between the sign-in and `KitRoot`. */
export function PinLockProvider({ onLeave, children }: PinLockProviderProps) {
  const shop = useShop();
  const { user, selectedBusiness, handleLogout } = useAuth();
  const [gate] = useState(() => createKeyGate(window));
  const [desk, view] = useDesk(() =>
    createPinLock({ shop, life: createPageLife(window), hasher: createPinHasher(crypto) }, user !== null),
  );
  const token = user?.token ?? null;
  const businessId = selectedBusiness?.businessId ?? null;
  const storeName = selectedBusiness?.businessName ?? '';

  // A layout effect, so that the till is locked before the new shop's screen is painted.
  useLayoutEffect(() => void desk.follow(token === null ? null : { token, businessId }), [desk, token, businessId]);

  useEffect(() => gate.remove, [gate]);

  const locked = token !== null && view.stage !== LockStage.Open;
  useEffect(() => {
    if (locked) announceLock();
  }, [locked]);

  const value = useMemo(() => {
    const signOut = async () => {
      onLeave();
      await handleLogout();
      location.hash = '#login';
    };
    const lock = locked && <PinLockOverlay desk={desk} view={view} gate={gate} storeName={storeName} onSignOut={signOut} />;
    return { pinLock: { ...desk, ...view, locked }, screen: { locked, lock } };
  }, [desk, view, gate, locked, storeName, onLeave, handleLogout]);
  return <PinLockContext value={value}>{children}</PinLockContext>;
}

function usePinLockContext() {
  const value = use(PinLockContext);
  if (!value) throw new Error('No PinLockProvider above this component');
  return value;
}

export const usePinLock = (): PinLock => usePinLockContext().pinLock;

/** The props that `KitRoot` needs for the lock: `<KitRoot {...useLockScreen()} …>`. */
export const useLockScreen = (): LockScreen => usePinLockContext().screen;
