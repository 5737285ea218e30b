// The parts of the open account's data core that signing in and out use.

import type { KvStore } from '../../contracts/entities.ts';
import type { OutboxStore } from '../../contracts/outbox.ts';
import type { HeldSession, Session, SignInResult, SignOutResult } from '../../contracts/session.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import type { Transport } from '../../contracts/transport.ts';
import type { JsonRecord } from '../../rules/values.ts';
import type { AuditStore } from '../db/auditStore.ts';
import type { CoreLike } from './accounts/accountManager.ts';
import type { WorkerServices } from './workerServices.ts';

/** Business settings that were read during the sign-in. */
export interface SignInExtras {
  readonly timeZone?: string;
  /** Rows of name and value, passed on because the first refund may be made before the first pull has stored them. */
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
    /** Stores the server's current settings, as rows of name and value; the next bill is rounded by them. */
    keepSettings(settings: readonly JsonRecord[]): void;
    lost(reason: string): void;
  };
  readonly services: Pick<WorkerServices, 'request' | 'syncNow' | 'info' | 'kvWrite' | 'unsentCount' | 'whenIdle'>;
  /** Sends the token of the current session. */
  readonly transport: Transport;
  readonly pull: {
    /** Drops the running pull and starts none until `releaseHold()`, or for a minute. */
    cancelRunning(reason?: 'switch'): void;
    releaseHold(): void;
  };
  readonly moneyDecimals: () => number;
  /** The cashier is working: background steps make way. */
  noteActivity?(): void;
  backupBeforeExit?(options: { readonly deadlineMs?: number }): Promise<object>;
}
