// Uploads customers. A new one is sent as it was entered. An edit is made from the stored customer at the moment of sending, so
// that of several edits the last one counts.

import { Entity } from '../../../contracts/entities.ts';
import { EntityType, Op, SyncClass } from '../../../contracts/outbox.ts';
import { type JsonRecord, parseRecord, recordOf, recordsOf } from '../../../rules/values.ts';
import { Text } from '../rowRules.ts';
import type { Outcome } from './answers.ts';
import {
  askBeside,
  payloadOf,
  type RowCall,
  type RowUpload,
  realId,
  refused,
  unlessGone,
  unsupported,
  upload,
} from './upload.ts';

/** The fields that a shop can edit, and that an edit sends: balance, points and the like are the server's own. */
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

/** The outcome for a customer whom another till has deleted meanwhile. */
const GONE: Outcome = Object.freeze({ cls: SyncClass.Delivered, delivery: Object.freeze({ serverId: null, isGone: true }) });

/**
 * Uploads a new customer. When the first answer got lost, the second one names no server id, so it is looked up in the customer
 * list: without it, the customer's payments and edits would wait for the next full pull, and nothing that a cashier does would
 * help.
 */
async function create(call: RowCall): Promise<Outcome> {
  const outcome = await upload(call, 'POST', '/v3/Customer/Create', payloadOf(call.row));
  if (outcome.cls !== SyncClass.AlreadyApplied) return outcome;
  const list = () => askBeside(call, '/v3/Customer/list');
  const first = await list();
  // The list is asked for a second time, since a line that loses one answer often loses the next. Trying again later would hold
  // up the customer's bills and all later shifts.
  const { outcome: listed, details } = first.outcome.cls === SyncClass.Transient ? await list() : first;
  if (listed.cls === SyncClass.Offline || listed.cls === SyncClass.SessionLost) return listed;
  if (listed.cls !== SyncClass.Delivered || !Array.isArray(details)) return outcome; // without the list, the next full pull brings the id
  const there = recordsOf(details).find(({ uuid }) => uuid === call.row.entityUuid);
  return there ? { ...outcome, delivery: { serverId: realId(there.serverId) } } : GONE;
}

export const customerUpload: RowUpload = Object.freeze({
  async send(call: RowCall): Promise<Outcome> {
    if (call.row.op === Op.Create) return create(call);
    if (call.row.op !== Op.Update) return unsupported(call.row);
    if (call.resolver.customerRowOf(call.row.entityUuid) === null) return GONE;
    const body = updateBodyOf(call);
    if (body === null) return refused(Text.CustomerNotUploaded);
    return unlessGone(
      await upload(call, 'PUT', '/v3/Customer/Update', body),
      () => askBeside(call, `/v3/Customer/Get/${body.serverId}`),
      (details) => recordOf(details).customer !== null,
    );
  },
  isReady(call: RowCall): boolean {
    const { row } = call;
    return row.op !== Op.Update || updateBodyOf(call) !== null || !call.isOpen(EntityType.Customer, row.entityUuid, Op.Create);
  },
});
