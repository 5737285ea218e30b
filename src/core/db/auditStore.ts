// The log of what the user did to records that were never uploaded: retries, discards and other resolutions. Rows are only ever
// added, and no secret gets into them.

import { type Clock, systemClock } from '../../contracts/clock.ts';
import type { StorageDriver } from '../../contracts/storageDriver.ts';
import { isRecord, type JsonRecord } from '../../rules/values.ts';

export interface AuditRow {
  readonly id: number;
  readonly at: number;
  readonly action: string;
  readonly detail: unknown;
}

export interface AuditFilter {
  readonly action?: string;
  readonly sinceMs?: number;
  readonly limit?: number;
}

export interface AuditStore {
  append(action: string, detail?: JsonRecord | null, at?: number): number;
  /** Newest first. */
  list(filter?: AuditFilter): AuditRow[];
}

const SECRET_NAMES: ReadonlySet<string> = new Set([
  'token',
  'accesstoken',
  'refreshtoken',
  'authorization',
  'password',
  'pin',
  'otp',
  'basic',
  'secret',
  'key',
]);
const REMOVED = '[removed]';
const LIST_LIMIT = 500;
const LIST_LIMIT_MAX = 10_000;

function withoutSecrets(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(withoutSecrets);
  if (!isRecord(value)) return value;
  return Object.fromEntries(
    Object.entries(value).map(([name, entry]) => [name, SECRET_NAMES.has(name.toLowerCase()) ? REMOVED : withoutSecrets(entry)]),
  );
}

export function createAudit(driver: StorageDriver, { clock = systemClock }: { readonly clock?: Clock } = {}): AuditStore {
  return Object.freeze({
    append(action, detail = null, at = clock.now()) {
      if (typeof action !== 'string' || action.trim() === '') throw new TypeError('audit action required');
      const detailJson = detail === null ? null : JSON.stringify(withoutSecrets(detail));
      return driver.run('INSERT INTO audit (at, action, detailJson) VALUES (?, ?, ?)', [at, action, detailJson]).lastInsertRowid;
    },

    list({ action, sinceMs, limit = LIST_LIMIT } = {}) {
      const conditions = ['1'];
      const values: (string | number)[] = [];
      if (action !== undefined) {
        conditions.push('action = ?');
        values.push(action);
      }
      if (sinceMs !== undefined) {
        conditions.push('at >= ?');
        values.push(sinceMs);
      }
      return driver
        .all<{ id: number; at: number; action: string; detailJson: string | null }>(
          `SELECT id, at, action, detailJson FROM audit WHERE ${conditions.join(' AND ')} ORDER BY id DESC LIMIT ?`,
          [...values, Math.min(LIST_LIMIT_MAX, Math.max(1, Math.trunc(limit)))],
        )
        .map(({ detailJson, ...row }) => ({ ...row, detail: detailJson === null ? null : JSON.parse(detailJson) }));
    },
  } satisfies AuditStore);
}
