// Only one process may upload and pull for an account. The program runs only once anyway; this database row is a second guard,
// for two copies started by force and for a worker that crashed without releasing the lease.

import { randomBytes } from 'node:crypto';
import { type DbLease, LEASE_STALE_MS } from '../../contracts/entities.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';

export interface LeaseHolder {
  readonly owner: string | null;
  readonly heartbeatAt: number | null;
}

export interface TakeOver {
  readonly from: string;
  readonly to: string;
  readonly heartbeatAt: number | null;
  readonly now: number;
}

export interface AccountLease extends DbLease {
  current(): LeaseHolder;
}

export interface DbLeaseOptions {
  readonly staleMs?: number;
  readonly onTakeOver?: (takeOver: TakeOver) => void;
}

const OWNER_RANDOM_BYTES = 8; // process ids are reused, these bytes are not

export function makeLeaseOwner(): string {
  return `${process.pid}:${randomBytes(OWNER_RANDOM_BYTES).toString('hex')}`;
}

export function createDbLease(driver: StorageDriver, options: DbLeaseOptions = {}): AccountLease {
  const { staleMs = LEASE_STALE_MS, onTakeOver } = options;

  function current(): LeaseHolder {
    const row = driver.get<LeaseHolder>('SELECT owner, heartbeatAt FROM db_lease WHERE id = 1');
    return { owner: row?.owner ?? null, heartbeatAt: row?.heartbeatAt ?? null };
  }

  return Object.freeze({
    acquire(owner, now) {
      if (typeof owner !== 'string' || owner === '') throw new TypeError('lease owner required');
      return driver.transaction(() => {
        const held = current();
        if (held.owner && held.owner !== owner) {
          // A heartbeat far in the future is stale too: after the clock was set back, uploads would wait until it caught up.
          if (Math.abs(now - (held.heartbeatAt ?? 0)) <= staleMs) return false;
          onTakeOver?.({ from: held.owner, to: owner, heartbeatAt: held.heartbeatAt, now });
        }
        driver.run(
          'INSERT INTO db_lease (id, owner, heartbeatAt) VALUES (1, ?, ?) ' +
            'ON CONFLICT (id) DO UPDATE SET owner = excluded.owner, heartbeatAt = excluded.heartbeatAt',
          [owner, now],
        );
        return true;
      });
    },
    heartbeat: (owner, now) =>
      driver.run('UPDATE db_lease SET heartbeatAt = ? WHERE id = 1 AND owner = ?', [now, owner]).changes > 0,
    release(owner) {
      driver.run('UPDATE db_lease SET owner = NULL, heartbeatAt = NULL WHERE id = 1 AND owner = ?', [owner]);
    },
    current,
  } satisfies AccountLease);
}
