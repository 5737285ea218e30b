// A cashier at the installed till, who notices when a bill is missing.

import assert from 'node:assert/strict';
import { isRecord, recordsOf } from '../../../src/rules/values.ts';
import { shelfCode } from '../../../test/support/atCounter.ts';
import { askTill, signInAt } from '../../../test/support/tillPage.ts';
import type { InstalledTill } from './installedTill.ts';

export interface Cashier {
  signIn(): Promise<void>;
  /** Sells with scanner and keyboard. All earlier bills must still be in the list, with the new one above them. */
  sell(): Promise<void>;
}

export const PATIENCE = { timeout: 120_000 }; // modules load ten times slower in Wine
const MILK = shelfCode(12);

export function cashierAt(till: InstalledTill): Cashier {
  const sold: unknown[] = []; // the newest first, as the till lists them

  async function bills(): Promise<unknown[]> {
    const reply = await askTill(till.page(), 'POST', '/v3/Sales/Order/listPM');
    return recordsOf(reply.ok && isRecord(reply.data) ? reply.data.data : null).map(({ uuid }) => uuid);
  }

  return Object.freeze<Cashier>({
    signIn: () => signInAt(till.page(), 'ravi@banyan.example'), // his shift is open already
    async sell() {
      const page = till.page();
      const sees = (text: string) => page.getByText(text).first().waitFor(PATIENCE);
      const before = await bills();
      assert.deepEqual(before.slice(0, sold.length), sold);
      await page.evaluate(`location.hash = '#billing'`);
      await page.locator('.product-grid .card').first().waitFor(PATIENCE);
      await page.keyboard.type(`${MILK}\n`);
      await page.locator('.cart-item').first().waitFor(PATIENCE);
      await page.keyboard.press('F7');
      await page.keyboard.press('F1');
      await sees('Fully Paid');
      await page.keyboard.press('Enter');
      await sees('Payment Successful');
      await page.keyboard.press('Enter');
      await sees('Cart is empty');
      const [newest, last] = await bills();
      assert.notEqual(newest, before[0]);
      assert.equal(last, before[0]);
      sold.unshift(newest);
    },
  });
}
