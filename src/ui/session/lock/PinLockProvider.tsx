import { createContext, type ReactNode, use } from 'react';
import type { LockableProps } from '../../kit/base/Lockable.tsx';
import type { PinAnswer } from '../pin/checkPin.ts';

export interface PinLock {
  /** False where no PIN can be kept, and while nobody is signed in. */
  readonly supported: boolean;
  readonly hasPin: boolean;
  readonly locked: boolean;
  /** 0: never by itself. */
  readonly idleMinutes: number;
  lock(): void;
  setIdleMinutes(minutes: number): void;
  /** While the dialog of this name works, the till doesn't lock by itself. */
  holdIdleLock(id: string, on: boolean): void;
  turnOn(pin: string): Promise<'ok' | 'alreadySet' | 'invalid'>;
  turnOff(pin: string): Promise<PinAnswer>;
  checkCurrent(pin: string): Promise<PinAnswer>;
  changePin(currentPin: string, newPin: string): Promise<PinAnswer>;
}

const NO_LOCK: PinLock = Object.freeze({
  supported: false,
  hasPin: false,
  locked: false,
  idleMinutes: 0,
  lock: () => undefined,
  setIdleMinutes: () => undefined,
  holdIdleLock: () => undefined,
  turnOn: async () => 'invalid' as const,
  turnOff: async () => 'invalid' as const,
  checkCurrent: async () => 'invalid' as const,
  changePin: async () => 'invalid' as const,
});

const PinLockContext = createContext<PinLock>(NO_LOCK);
const LockScreenContext = createContext<Omit<LockableProps, 'children'>>({ locked: false, lock: null });

/** Stands between the sign-in and `KitRoot`. */
export function PinLockProvider({ children }: { readonly children: ReactNode }) {
  return <PinLockContext value={NO_LOCK}>{children}</PinLockContext>;
}

export const usePinLock = (): PinLock => use(PinLockContext);

/** What `KitRoot` needs to lie under the lock: `<KitRoot {...useLockScreen()} …>`. */
export const useLockScreen = (): Omit<LockableProps, 'children'> => use(LockScreenContext);
