// A till reduced to its database: writes bills as fast as it can, and prints the uuid of each saved one.
//
//   node billWriter.ts ACCOUNT_FILE KEY_AS_HEX [HOW_MANY]

import { writeSync } from 'node:fs';
import { Entity } from '../../src/contracts/entities.ts';
import { EntityType, Op } from '../../src/contracts/outbox.ts';
import { createRepositories } from '../../src/core/db/repositories.ts';
import { openCipherSqlite } from '../../src/core/storage/cipherSqlite.ts';
import { assertDurable } from '../../src/core/storage/durability.ts';
import { migrate } from '../../src/core/storage/migrations.ts';
import { sampleBill } from '../support/cart.ts';

const SHOP = 7;
const STDOUT = 1;

const [file = '', keyHex = '', howMany = 'Infinity'] = process.argv.slice(2);
const driver = await openCipherSqlite(file, Buffer.from(keyHex, 'hex'));
assertDurable(driver);
migrate(driver);
const { entities, outbox } = createRepositories(driver);

for (let number = 0; number < Number(howMany); number += 1) {
  const bill = sampleBill(String(number));
  outbox.writeWithOutbox(() => {
    entities.putLocal(Entity.SalesOrder, bill.uuid, bill, { businessId: SHOP });
    const row = { entityType: EntityType.Order, entityUuid: bill.uuid, op: Op.Create, userId: 1, businessId: SHOP };
    return { value: null, outbox: { ...row, payloadJson: JSON.stringify(bill), createdAt: Date.now() } };
  });
  writeSync(STDOUT, `${bill.uuid}\n`);
}
driver.close();
