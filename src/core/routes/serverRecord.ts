// Changes one record inside a reply of the server: the server doesn't have what this computer hasn't uploaded. The rest of the
// reply reaches the page as it came.

import type { RouterReply } from '../../contracts/requests.ts';
import { isRecord, type JsonRecord } from '../../rules/values.ts';

/** Null when the reply is not a success or has no such record. */
export function withServerRecord(
  reply: RouterReply,
  field: string,
  change: (record: JsonRecord) => JsonRecord,
): RouterReply | null {
  if (!reply.ok || !isRecord(reply.data) || String(reply.data.code) !== '0') return null;
  const record = reply.data[field];
  return isRecord(record) ? { ...reply, data: { ...reply.data, [field]: change(record) } } : null;
}
