import type { CustomerRecord } from '../../../contracts/records.ts';
import { isRecord, type JsonRecord } from '../../../rules/values.ts';

/** Stays his when the upload of a customer who was made here gives him another id. */
export const customerKeyOf = ({ uuid, serverId }: CustomerRecord): string => String(uuid ?? serverId ?? '');

/** Out of the reply that tells of one. */
export const customerIn = (reply: JsonRecord): CustomerRecord => [reply.customer, reply.data, reply].find(isRecord) ?? {};
