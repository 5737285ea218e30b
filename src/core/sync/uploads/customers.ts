// New customers go up as they were entered. An edit is made from the stored customer at the moment of sending, so that of
// several edits the last one counts.

import { Entity } from '../../../contracts/entities.ts';
import { EntityType, Op } from '../../../contracts/outbox.ts';
import { isRecord, type JsonRecord, parseRecord, recordOf } from '../../../rules/values.ts';
import { Text } from '../rowRules.ts';
import type { Outcome } from './answers.ts';
import { payloadOf, type RowCall, type RowUpload, realId, refused, unlessGone, unsupported, upload } from './upload.ts';

/** What a shop writes down of him, and an edit sends: balance, points and the like are the server's own. */
export const CUSTOMER_FIELDS: readonly string[] = Object.freeze([
  'displayName',
  'mobileNumberCountryCode',
  'mobileNumber',
  'email',
  'address',
  'gender',
  'dob',
  'nextCollectionDate',
  'enableCreditLimit',
  'creditLimit',
  'vatNumber',
  'note',
  'whatsappOptOut',
  'code',
  'updatedDate',
]);

/** Null while the customer is unknown here or to the server. */
function updateBodyOf({ row, resolver }: RowCall): JsonRecord | null {
  const customer = resolver.customerRowOf(row.entityUuid);
  if (!customer) return null;
  const serverId = realId(customer.serverId) ?? realId(resolver.serverIdOf(Entity.Customer, row.entityUuid));
  if (serverId === null) return null;
  const latest = { ...parseRecord(row.payloadJson), ...customer };
  const fields = CUSTOMER_FIELDS.filter((name) => name in latest).map((name) => [name, latest[name]]);
  return { ...Object.fromEntries(fields), serverId };
}

export const customerUpload: RowUpload = Object.freeze({
  async send(call: RowCall): Promise<Outcome> {
    if (call.row.op === Op.Create) return upload(call, 'POST', '/v3/Customer/Create', payloadOf(call.row));
    if (call.row.op !== Op.Update) return unsupported(call.row);
    const body = updateBodyOf(call);
    if (body === null) return refused(Text.CustomerNotUploaded);
    return unlessGone(
      await upload(call, 'PUT', '/v3/Customer/Update', body),
      () => call.exchange('GET', `/v3/Customer/Get/${body.serverId}`),
      (details) => isRecord(recordOf(details).customer),
    );
  },
  isReady(call: RowCall): boolean {
    const { row } = call;
    return row.op !== Op.Update || updateBodyOf(call) !== null || !call.isOpen(EntityType.Customer, row.entityUuid, Op.Create);
  },
});
