// Errors of the platform, of the database and our own carry a stable code; messages change and may hold a path or an address.

import { isRecord } from '../rules/values.ts';

export function errorCodeOf(error: unknown): string | null {
  return isRecord(error) && typeof error.code === 'string' && error.code !== '' ? error.code : null;
}

/** For people to read; code must branch on `errorCodeOf` instead. */
export function errorTextOf(error: unknown): string {
  return error instanceof Error ? error.message : String(error);
}
