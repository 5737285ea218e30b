// What signing in and out needs of the data core of the account that is open.

import type { KvStore } from '../../contracts/entities.ts';
import type { OutboxStore } from '../../contracts/outbox.ts';
import type { HeldSession, Session, SignInResult, SignOutResult } from '../../contracts/session.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import type { Transport } from '../../contracts/transport.ts';
import type { JsonRecord } from '../../rules/values.ts';
import type { AuditStore } from '../db/auditStore.ts';
import type { CoreLike } from './accounts/accountManager.ts';
import type { WorkerServices } from './workerServices.ts';

/** What the sign-in has read of the business. */
export interface SignInExtras {
  readonly timeZone?: string;
  /** Rows of name and value: the first refund may come before the first pull has. */
  readonly settings?: readonly JsonRecord[];
}

export interface SessionCore extends CoreLike {
  readonly driver: StorageDriver;
  readonly repos: {
    readonly kv: KvStore;
    readonly outbox: OutboxStore;
    readonly audit: Pick<AuditStore, 'append'>;
  };
  readonly session: {
    /** The live record: a change of its permissions takes effect at once. */
    get(): HeldSession | null;
    isActive(): boolean;
    signIn(session: Session, token: string, extras?: SignInExtras): Promise<SignInResult>;
    signOut(): SignOutResult;
    /** Rows of name and value, as the server has them now: the next bill is rounded by them. */
    keepSettings(settings: readonly JsonRecord[]): void;
    lost(reason: string): void;
  };
  readonly services: Pick<WorkerServices, 'request' | 'syncNow' | 'info' | 'kvWrite' | 'unsentCount' | 'whenIdle'>;
  /** Sends the token of the session that is held. */
  readonly transport: Transport;
  readonly pull: {
    /** Drops the pull that runs and starts none for a while. */
    cancelRunning(reason?: 'switch'): void;
    releaseHold(): void;
  };
  readonly moneyDecimals: () => number;
  /** The cashier is working: background steps make way. */
  noteActivity?(): void;
  backupBeforeExit?(options: { readonly deadlineMs?: number }): Promise<object>;
}
