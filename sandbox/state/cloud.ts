// The whole state of the sandbox: plain records in memory. Every change runs synchronously, so two uploads of one bill at the
// same time can't both find it missing.

import { randomUUID } from 'node:crypto';
import { createForms, type Forms } from './forms.ts';
import { createReadings, type Readings } from './readings.ts';
import type { Business, Grant, Kind, Records, Role, User } from './records.ts';
import { createTable, type Table, type TableDump } from './table.ts';

export type Tables = { readonly [K in Kind]: Table<Records[K]> };
export type TableDumps = { readonly [K in Kind]?: TableDump<Records[K]> };

/** A new user who has proved his e-mail address or phone number and may now open a business. */
export interface SignUp {
  readonly email: string;
  readonly phoneCode: string;
  readonly mobileNumber: string;
}

/** A one-time code that was sent to an address or a number. */
export interface OneTimeCode {
  readonly to: string;
  readonly countryCode?: string;
  /** The user who wants to change to this address or number; without it the code signs somebody in. */
  readonly changeOf?: number;
  readonly otp: string;
  readonly madeAt: number;
  triesLeft: number;
}

export interface Cloud {
  seed: number;
  tables: Tables;
  businesses: Map<number, Business>;
  roles: Map<number, Role>;
  users: Map<number, User>;
  /** Sign-ins by the hash of their token. */
  grants: Map<string, Grant>;
  /** One-time codes by request id. */
  codes: Map<string, OneTimeCode>;
  /** By sign-up token. */
  readonly signUps: Map<string, SignUp>;
  /** Uploaded pictures by name, as base64. */
  pictures: Map<string, string>;
  readonly readings: Readings;
  readonly forms: Forms;
  readonly modes: {
    /** How a repeated upload is answered: refused as already there, or with the stored record. */
    repeat: 'refuse' | 'stored';
    /** HTTP status of "signed in on another device". */
    sessionHttp: number;
  };
  readonly clock: {
    now(): number;
    /** Added to the clock that was passed to the sandbox. */
    offsetMs: number;
    /** Added to the `Date` header alone. */
    dateOffsetMs: number;
  };
  /** Returns a new id; ids of one kind are never used twice. */
  nextId(kind: string): number;
  /** The last number given of each kind. */
  readonly lastIds: Map<string, number>;
  /** For records that the server itself creates. */
  nextUuid(): string;
}

export interface CloudDump {
  readonly seed: number;
  readonly lastIds: readonly (readonly [kind: string, id: number])[];
  readonly tables: TableDumps;
  readonly businesses: readonly Business[];
  readonly roles: readonly Role[];
  readonly users: readonly User[];
  readonly grants: readonly Grant[];
  readonly pictures: readonly (readonly [string, string])[];
}

export function createTables(stored: TableDumps = {}): Tables {
  return {
    category: createTable(stored.category),
    tax: createTable(stored.tax),
    discount: createTable(stored.discount),
    modifier: createTable(stored.modifier),
    extraCharge: createTable(stored.extraCharge),
    paymentType: createTable(stored.paymentType),
    product: createTable(stored.product),
    customer: createTable(stored.customer),
    bill: createTable(stored.bill, ['receiptNumber', 'customerId', 'shiftId', 'refundOf']),
    ledger: createTable(stored.ledger, ['customerId', 'billId', 'userId']),
    shift: createTable(stored.shift),
    cash: createTable(stored.cash, ['shiftId']),
    stockMove: createTable(stored.stockMove),
    onlineOrder: createTable(stored.onlineOrder),
    orderCode: createTable(stored.orderCode),
    audit: createTable(stored.audit),
  };
}

export function createCloud(now: () => number): Cloud {
  const clock = { now: () => now() + clock.offsetMs, offsetMs: 0, dateOffsetMs: 0 };
  // Tills keep their database when the sandbox restarts, and store the uuid of each id for good. So the first id is the present
  // time in seconds: no id is used twice, even after all data was deleted.
  const firstId = Math.floor(now() / 1000);
  const lastIds = new Map<string, number>();
  return {
    seed: 0,
    tables: createTables(),
    businesses: new Map(),
    roles: new Map(),
    users: new Map(),
    grants: new Map(),
    codes: new Map(),
    signUps: new Map(),
    pictures: new Map(),
    forms: createForms(),
    readings: createReadings(),
    modes: { repeat: 'refuse', sessionHttp: 401 },
    clock,
    nextId(kind) {
      const id = Math.max(firstId, (lastIds.get(kind) ?? 0) + 1);
      lastIds.set(kind, id);
      return id;
    },
    lastIds,
    nextUuid: () => randomUUID(),
  };
}

export function dumpCloud(cloud: Cloud): CloudDump {
  const { tables } = cloud;
  return {
    seed: cloud.seed,
    lastIds: [...cloud.lastIds],
    tables: {
      category: tables.category.dump(),
      tax: tables.tax.dump(),
      discount: tables.discount.dump(),
      modifier: tables.modifier.dump(),
      extraCharge: tables.extraCharge.dump(),
      paymentType: tables.paymentType.dump(),
      product: tables.product.dump(),
      customer: tables.customer.dump(),
      bill: tables.bill.dump(),
      ledger: tables.ledger.dump(),
      shift: tables.shift.dump(),
      cash: tables.cash.dump(),
      stockMove: tables.stockMove.dump(),
      onlineOrder: tables.onlineOrder.dump(),
      orderCode: tables.orderCode.dump(),
      audit: tables.audit.dump(),
    },
    businesses: [...cloud.businesses.values()],
    roles: [...cloud.roles.values()],
    users: [...cloud.users.values()],
    grants: [...cloud.grants.values()],
    pictures: [...cloud.pictures],
  };
}

/** Replaces all data; ids continue to rise. */
export function fillCloud(cloud: Cloud, dump: CloudDump): void {
  cloud.seed = dump.seed;
  for (const [kind, id] of dump.lastIds) cloud.lastIds.set(kind, Math.max(id, cloud.lastIds.get(kind) ?? 0));
  cloud.tables = createTables(dump.tables);
  cloud.businesses = new Map(dump.businesses.map((business) => [business.businessId, business]));
  cloud.roles = new Map(dump.roles.map((role) => [role.roleId, role]));
  cloud.users = new Map(dump.users.map((user) => [user.userId, user]));
  cloud.grants = new Map(dump.grants.map((grant) => [grant.tokenHash, grant]));
  cloud.pictures = new Map(dump.pictures);
}
