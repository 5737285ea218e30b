import { expect, test } from 'vitest';
import { openPageShop } from '../../../test/support/pageShop.ts';
import { blockOfSignOut } from './signOutBlock.ts';

test('bills hold back who can finish them, not a cashier whose right to sell was taken away meanwhile', () => {
  const asked = (unsent: number, maySell: boolean) => {
    const stored = { businessId: '7', 'heldOrders:7': '[{}]' };
    const { shop } = openPageShop({ stored, bridge: { unsentCount: () => unsent } });
    return blockOfSignOut({ shop, businesses: [{ businessId: 7 }], isBillOpen: true, maySell });
  };
  expect(asked(0, true)).toMatchObject({ count: 2, screen: 'held' });
  expect(asked(0, false)).toBeNull();
  expect(asked(3, false)).toMatchObject({ count: 3 });
});
