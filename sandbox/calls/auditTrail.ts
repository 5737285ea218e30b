// Records who signed in, and who changed what. The endpoints don't take part in it: before and after each call that may change a
// kind of record, its records are read and compared.

import { isRecord } from '../../src/rules/values.ts';
import { staffOf } from '../rows/employeeRow.ts';
import type { Cloud } from '../state/cloud.ts';
import type { FieldChange } from '../state/records.ts';
import { hashToken } from '../state/secrets.ts';
import { textOf } from '../values.ts';
import type { Call, Endpoint, OpenEndpoint, Reply, TokenEndpoint } from './endpoint.ts';

export const AuditAction = Object.freeze({ Created: 16, Updated: 17, Deleted: 18, Login: 19, Logout: 20 });
type Action = (typeof AuditAction)[keyof typeof AuditAction];

interface Module {
  readonly value: number;
  readonly label: string;
  /** Paths of the calls that may change this kind of record. */
  readonly changedBy: RegExp;
  /** The records by their ids; an unchanged record may be the same object as before. */
  readonly read: (cloud: Cloud, call: Call) => Iterable<readonly [id: number, fields: object]>;
}

type NamedTable = 'category' | 'tax' | 'discount' | 'modifier' | 'extraCharge' | 'paymentType' | 'product' | 'customer';

const inTable =
  (kind: NamedTable): Module['read'] =>
  (cloud, { business }) =>
    cloud.tables[kind].all(business.businessId).map(({ id, fields }) => [id, fields]);

const EMPLOYEE = 1;

/** In the order in which the owner sees them. */
export const AUDIT_MODULES: readonly Module[] = [
  {
    value: EMPLOYEE,
    label: 'Employee',
    changedBy: /^\/v\d\/(Employee|Manage\/Change)/,
    read: (cloud, { business }) =>
      staffOf(cloud, business).map(({ userId, userName, email, phoneCode, mobileNumber, roleId, blocked, passwordHash }) => {
        const role = cloud.roles.get(roleId)?.roleName ?? '';
        return [userId, { userName, email, phoneCode, mobileNumber, role, blocked, passwordHash }];
      }),
  },
  {
    value: 2,
    label: 'Role',
    changedBy: /^\/v\d\/Role\//i,
    read: (cloud, { business }) =>
      [...cloud.roles.values()]
        .filter(({ orgKey }) => orgKey === business.orgKey)
        .map(({ roleId, roleName, roleDesc, functionCode }) => [roleId, { roleName, roleDesc, functionCode }]),
  },
  {
    value: 3,
    label: 'Settings',
    changedBy: /^\/v\d\/(Manage|Business)\/Edit/,
    read(_cloud, { business }) {
      const { businessId, businessName, businessPhone, businessTaxNumber, businessAddress, businessWebSite, settings } = business;
      const own = { businessName, businessPhone, businessTaxNumber, businessAddress, businessWebSite };
      return [[businessId, { ...own, ...settings }]];
    },
  },
  { value: 4, label: 'Item', changedBy: /^\/v3\/(Product|Menu)\/(?!list)/, read: inTable('product') },
  { value: 5, label: 'Category', changedBy: /^\/v3\/(Category|Menu)\//, read: inTable('category') },
  { value: 6, label: 'Customer', changedBy: /^\/v3\/Customer\//, read: inTable('customer') },
  { value: 7, label: 'Tax', changedBy: /^\/v3\/Tax\//, read: inTable('tax') },
  { value: 8, label: 'Discount', changedBy: /^\/v3\/Discount\//, read: inTable('discount') },
  { value: 9, label: 'Modifier', changedBy: /^\/v3\/Modifier\//, read: inTable('modifier') },
  { value: 10, label: 'Extra charge', changedBy: /^\/v3\/OtherCharges\//, read: inTable('extraCharge') },
  { value: 11, label: 'Payment type', changedBy: /^\/v3\/PaymentType\//, read: inTable('paymentType') },
];

const valueText = (value: unknown): string => {
  if (typeof value === 'boolean') return value ? 'Yes' : 'No';
  return typeof value === 'object' && value !== null ? JSON.stringify(value) : textOf(value);
};

/** For a password, the log only says that it was changed. */
const SECRET = 'passwordHash';
const changeOf = (field: string, before: unknown, after: unknown): FieldChange =>
  field === SECRET
    ? { field: 'password', oldValue: '', newValue: '' }
    : { field, oldValue: valueText(before), newValue: valueText(after) };

function changesBetween(before: object = {}, after: object = {}): readonly FieldChange[] {
  if (before === after) return [];
  const [old, now] = [new Map(Object.entries(before)), new Map(Object.entries(after))];
  return [...new Set([...old.keys(), ...now.keys()])]
    .filter((field) => valueText(old.get(field)) !== valueText(now.get(field)))
    .map((field) => changeOf(field, old.get(field), now.get(field)));
}

const NAMES = /^(name|title|displayName|userName|roleName|businessName)$/;
const nameOf = (fields: object = {}) => textOf(Object.entries(fields).find(([field]) => NAMES.test(field))?.[1]);

const isDone = ({ body }: Reply) => !(body instanceof Uint8Array) && body.code === '0';

export function withAuditTrail(cloud: Cloud, endpoints: readonly Endpoint[]): readonly Endpoint[] {
  function note(
    what: { module: number; action: Action; description: string; changes?: readonly FieldChange[] },
    who: { userId: number; businessId: number; device: string },
  ): void {
    const { audit } = cloud.tables;
    const { userId, businessId, device } = who;
    const fields = { changes: [], ...what, userId };
    // Entries are never deleted, so their number gives the next id.
    audit.add({ id: audit.count() + 1, uuid: cloud.nextUuid(), businessId, fields }, { device, at: cloud.clock.now() });
  }

  function noteSession(action: Action, token: string): void {
    const grant = cloud.grants.get(hashToken(token));
    const user = cloud.users.get(grant?.userId ?? 0);
    if (!grant || !user) return;
    const description = `${user.userName} signed ${action === AuditAction.Login ? 'in' : 'out'}`;
    note({ module: EMPLOYEE, action, description }, grant);
  }

  function withSessions(endpoint: OpenEndpoint): OpenEndpoint {
    if (endpoint.method === 'GET') return endpoint;
    const isSignOut = endpoint.pattern.endsWith('/Signout');
    return {
      ...endpoint,
      run(request) {
        const isLive = cloud.grants.get(hashToken(request.token))?.ended === undefined;
        const reply = endpoint.run(request);
        if (isSignOut && isLive) noteSession(AuditAction.Logout, request.token);
        const detail = isDone(reply) && !(reply.body instanceof Uint8Array) ? reply.body.detail : null;
        if (isRecord(detail)) noteSession(AuditAction.Login, textOf(detail.token));
        return reply;
      },
    };
  }

  function withChanges(endpoint: TokenEndpoint): TokenEndpoint {
    const modules = endpoint.method === 'GET' ? [] : AUDIT_MODULES.filter(({ changedBy }) => changedBy.test(endpoint.pattern));
    if (modules.length === 0) return endpoint;
    return {
      ...endpoint,
      run(call) {
        const held = modules.map((module) => new Map(module.read(cloud, call)));
        const reply = endpoint.run(call);
        if (!isDone(reply)) return reply;
        modules.forEach((module, at) => {
          const before = held[at] ?? new Map<number, object>();
          const after = new Map(module.read(cloud, call));
          for (const id of new Set([...before.keys(), ...after.keys()])) {
            const [old, now] = [before.get(id), after.get(id)];
            const changes = changesBetween(old, now);
            if (changes.length === 0) continue;
            const action = !old ? AuditAction.Created : now ? AuditAction.Updated : AuditAction.Deleted;
            const who = { userId: call.user.userId, businessId: call.business.businessId, device: call.author.device };
            note({ module: module.value, action, description: nameOf(now ?? old), changes }, who);
          }
        });
        return reply;
      },
    };
  }

  return endpoints.map((endpoint) => (endpoint.open ? withSessions(endpoint) : withChanges(endpoint)));
}
