-- Indexes for what months of trading would make slow: pages of bills and products, receipt numbers, the bills of a shift, the
-- open register, uploaded rows of a time range, and records by server id.

CREATE INDEX IF NOT EXISTS ix_outbox_status_updated ON outbox(status, updatedAt);

-- Lists customers by name without reading each record.
CREATE INDEX ix_customer_name ON entity_customer (businessId, deleted, coalesce(json_extract(json, '$.displayName'), ''), uuid);
CREATE INDEX ix_product_server ON entity_product (businessId, serverId);

CREATE INDEX ix_sales_order_ordered ON entity_sales_order (businessId, deleted, orderedUtc);
CREATE INDEX ix_sales_order_receipt ON entity_sales_order (businessId, receiptNumber);
CREATE INDEX ix_sales_order_shift ON entity_sales_order (businessId, shiftUuid);
-- Finds the bill of an online order. This is asked while the order is being paid, so it must not read every bill.
CREATE INDEX ix_sales_order_online ON entity_sales_order (businessId) WHERE instr(json, 'onlineOrderId') > 0;
-- The figures above the receipts list, added up without reading the bills.
CREATE INDEX ix_sales_order_figures ON entity_sales_order (businessId, deleted, orderedUtc,
  CAST(json_extract(json, '$.status') AS INTEGER), CAST(json_extract(json, '$.paymentStatus') AS INTEGER),
  json_extract(json, '$.netPrice'));
-- Finds copies of other counters' bills, which are deleted after five weeks. They have no shift; bills made here are not read.
CREATE INDEX ix_sales_order_copies ON entity_sales_order (orderedUtc) WHERE localOnly = 0 AND shiftUuid IS NULL;

-- Finds the open shift, which every sale asks for, without reading years of closed ones.
CREATE INDEX ix_shift_unclosed ON entity_shift (businessId) WHERE json_extract(json, '$.closedDate') IS NULL;
-- Find the cash movements and the customer payments of a shift among those of all shifts.
CREATE INDEX ix_cash_txn_shift ON entity_cash_txn (businessId,
  coalesce(json_extract(json, '$.shiftUUID'), json_extract(json, '$.shiftUuid')));
CREATE INDEX ix_ledger_entry_changed ON entity_ledger_entry (businessId,
  max(coalesce(json_extract(json, '$.createdDate'), ''), coalesce(json_extract(json, '$.updatedDate'), '')));

-- Records made at this counter have no server id yet, so saving them doesn't touch these indexes.
CREATE INDEX ix_customer_server_id ON entity_customer (serverId) WHERE serverId IS NOT NULL;
CREATE INDEX ix_product_server_id ON entity_product (serverId) WHERE serverId IS NOT NULL;
CREATE INDEX ix_category_server_id ON entity_category (serverId) WHERE serverId IS NOT NULL;
CREATE INDEX ix_tax_server_id ON entity_tax (serverId) WHERE serverId IS NOT NULL;
CREATE INDEX ix_discount_server_id ON entity_discount (serverId) WHERE serverId IS NOT NULL;
CREATE INDEX ix_modifier_server_id ON entity_modifier (serverId) WHERE serverId IS NOT NULL;
CREATE INDEX ix_other_charge_server_id ON entity_other_charge (serverId) WHERE serverId IS NOT NULL;
CREATE INDEX ix_shift_server_id ON entity_shift (serverId) WHERE serverId IS NOT NULL;
CREATE INDEX ix_sales_order_server_id ON entity_sales_order (serverId) WHERE serverId IS NOT NULL;
CREATE INDEX ix_cash_txn_server_id ON entity_cash_txn (serverId) WHERE serverId IS NOT NULL;
CREATE INDEX ix_ledger_entry_server_id ON entity_ledger_entry (serverId) WHERE serverId IS NOT NULL;
CREATE INDEX ix_payment_type_server_id ON entity_payment_type (serverId) WHERE serverId IS NOT NULL;
CREATE INDEX ix_setting_server_id ON entity_setting (serverId) WHERE serverId IS NOT NULL;
