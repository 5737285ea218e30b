// A read that the server answers better still lacks what this computer hasn't uploaded. So the one record inside the
// server's reply is changed, and the rest of the reply reaches the page as it came.

import type { RouterReply } from '../../contracts/requests.ts';
import { isRecord, type JsonRecord } from '../../rules/values.ts';

/** Null when the reply is no success or carries no such record. */
export function withServerRecord(
  reply: RouterReply,
  field: string,
  change: (record: JsonRecord) => JsonRecord,
): RouterReply | null {
  if (!reply.ok || !isRecord(reply.data) || String(reply.data.code) !== '0') return null;
  const record = reply.data[field];
  return isRecord(record) ? { ...reply, data: { ...reply.data, [field]: change(record) } } : null;
}
