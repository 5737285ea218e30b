-- The first layout of an account's database. Times are epoch milliseconds UTC, columns ending in Utc hold the server's own
-- text, flags are 0 and 1. Long texts stand last in their tables: SQLite keeps the end of a long row on pages of its own,
-- and a search that looks only at the short columns then never reads (and decrypts) them.

CREATE TABLE entity_customer (
  uuid TEXT NOT NULL UNIQUE,
  serverId INTEGER,
  businessId INTEGER,
  updatedUtc TEXT,
  deleted INTEGER NOT NULL,
  localOnly INTEGER NOT NULL,
  mobile TEXT,
  json TEXT NOT NULL
);

CREATE TABLE entity_product (
  uuid TEXT NOT NULL UNIQUE,
  serverId INTEGER,
  businessId INTEGER,
  updatedUtc TEXT,
  deleted INTEGER NOT NULL,
  localOnly INTEGER NOT NULL,
  name TEXT,
  barcode TEXT,
  json TEXT NOT NULL
);

CREATE TABLE entity_category (
  uuid TEXT NOT NULL UNIQUE,
  serverId INTEGER,
  businessId INTEGER,
  updatedUtc TEXT,
  deleted INTEGER NOT NULL,
  localOnly INTEGER NOT NULL,
  json TEXT NOT NULL
);

CREATE TABLE entity_tax (
  uuid TEXT NOT NULL UNIQUE,
  serverId INTEGER,
  businessId INTEGER,
  updatedUtc TEXT,
  deleted INTEGER NOT NULL,
  localOnly INTEGER NOT NULL,
  json TEXT NOT NULL
);

CREATE TABLE entity_discount (
  uuid TEXT NOT NULL UNIQUE,
  serverId INTEGER,
  businessId INTEGER,
  updatedUtc TEXT,
  deleted INTEGER NOT NULL,
  localOnly INTEGER NOT NULL,
  json TEXT NOT NULL
);

CREATE TABLE entity_modifier (
  uuid TEXT NOT NULL UNIQUE,
  serverId INTEGER,
  businessId INTEGER,
  updatedUtc TEXT,
  deleted INTEGER NOT NULL,
  localOnly INTEGER NOT NULL,
  json TEXT NOT NULL
);

CREATE TABLE entity_other_charge (
  uuid TEXT NOT NULL UNIQUE,
  serverId INTEGER,
  businessId INTEGER,
  updatedUtc TEXT,
  deleted INTEGER NOT NULL,
  localOnly INTEGER NOT NULL,
  json TEXT NOT NULL
);

CREATE TABLE entity_shift (
  uuid TEXT NOT NULL UNIQUE,
  serverId INTEGER,
  businessId INTEGER,
  updatedUtc TEXT,
  deleted INTEGER NOT NULL,
  localOnly INTEGER NOT NULL,
  json TEXT NOT NULL
);

CREATE TABLE entity_sales_order (
  uuid TEXT NOT NULL UNIQUE,
  serverId INTEGER,
  businessId INTEGER,
  updatedUtc TEXT,
  deleted INTEGER NOT NULL,
  localOnly INTEGER NOT NULL,
  receiptNumber TEXT,
  invoiceState TEXT,
  shiftUuid TEXT,
  orderedUtc TEXT,
  json TEXT NOT NULL
);

CREATE TABLE entity_cash_txn (
  uuid TEXT NOT NULL UNIQUE,
  serverId INTEGER,
  businessId INTEGER,
  updatedUtc TEXT,
  deleted INTEGER NOT NULL,
  localOnly INTEGER NOT NULL,
  json TEXT NOT NULL
);

CREATE TABLE entity_ledger_entry (
  uuid TEXT NOT NULL UNIQUE,
  serverId INTEGER,
  businessId INTEGER,
  updatedUtc TEXT,
  deleted INTEGER NOT NULL,
  localOnly INTEGER NOT NULL,
  json TEXT NOT NULL
);

CREATE TABLE entity_payment_type (
  uuid TEXT NOT NULL UNIQUE,
  serverId INTEGER,
  businessId INTEGER,
  updatedUtc TEXT,
  deleted INTEGER NOT NULL,
  localOnly INTEGER NOT NULL,
  json TEXT NOT NULL
);

CREATE TABLE entity_setting (
  uuid TEXT NOT NULL UNIQUE,
  serverId INTEGER,
  businessId INTEGER,
  updatedUtc TEXT,
  deleted INTEGER NOT NULL,
  localOnly INTEGER NOT NULL,
  json TEXT NOT NULL
);

-- One row for each change that waits to upload or was uploaded; ids are never reused, even after a clean-up.
CREATE TABLE outbox (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  entityType TEXT NOT NULL,
  entityUuid TEXT NOT NULL,
  op TEXT NOT NULL,
  dependsOnUuids TEXT NOT NULL,
  userId INTEGER,
  businessId INTEGER,
  status TEXT NOT NULL CHECK (status IN ('Held', 'Pending', 'InFlight', 'Done', 'Conflict')),
  priority INTEGER NOT NULL,
  attempts INTEGER NOT NULL DEFAULT 0,
  failures INTEGER NOT NULL DEFAULT 0,
  refusals INTEGER NOT NULL DEFAULT 0,
  nextAttemptAt INTEGER NOT NULL DEFAULT 0,
  createdAt INTEGER NOT NULL,
  updatedAt INTEGER NOT NULL,
  serverId INTEGER,
  needsId INTEGER NOT NULL DEFAULT 0,
  isLegacy INTEGER NOT NULL DEFAULT 0,
  lastError TEXT,
  payloadJson TEXT NOT NULL,
  UNIQUE (entityUuid, entityType, op) -- the uuid first: it also finds all rows of one record
);

CREATE INDEX ix_outbox_status ON outbox (status);

-- The problems that the Sync problems window lists. The problems of an outbox row must be deleted before the row itself.
CREATE TABLE sync_conflict (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  outboxId INTEGER NOT NULL,
  entityType TEXT NOT NULL,
  entityUuid TEXT NOT NULL,
  kind TEXT NOT NULL,
  message TEXT NOT NULL,
  amountDifference REAL NOT NULL DEFAULT 0,
  createdAt INTEGER NOT NULL,
  resolvedAt INTEGER,
  resolution TEXT,
  UNIQUE (outboxId, kind)
);

CREATE TABLE sync_state (
  key TEXT NOT NULL PRIMARY KEY,
  value TEXT NOT NULL,
  updatedAt INTEGER NOT NULL
);

CREATE TABLE kv (
  key TEXT NOT NULL PRIMARY KEY,
  value TEXT NOT NULL,
  updatedAt INTEGER NOT NULL
);

CREATE TABLE http_cache (
  key TEXT NOT NULL PRIMARY KEY,
  cachedAt INTEGER NOT NULL,
  replyJson TEXT NOT NULL
);

CREATE TABLE db_lease (
  id INTEGER PRIMARY KEY CHECK (id = 1),
  owner TEXT,
  heartbeatAt INTEGER
);

CREATE TABLE id_map (
  entity TEXT NOT NULL,
  uuid TEXT NOT NULL,
  serverId INTEGER NOT NULL,
  PRIMARY KEY (entity, uuid)
) WITHOUT ROWID;

CREATE INDEX ix_id_map_server ON id_map (entity, serverId);

-- The negative ids under which screens know the records that have no server id yet.
CREATE TABLE id_alias (
  alias INTEGER PRIMARY KEY,
  entity TEXT NOT NULL,
  uuid TEXT NOT NULL,
  UNIQUE (entity, uuid)
);

CREATE TABLE audit (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  at INTEGER NOT NULL,
  action TEXT NOT NULL,
  detailJson TEXT
);
