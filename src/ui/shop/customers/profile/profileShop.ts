// What the shop puts on a customer's papers, and how money goes to and fro: the same for everybody who is opened, so it is read once.

import type { Log } from '../../../../contracts/log.ts';
import type { LedgerPaymentType } from '../../../../rules/shop/customers/ledgerPaymentTypes.ts';
import { type BusinessHeader, receiptBusinessHeader } from '../../../../rules/shop/receipts/businessHeader.ts';
import { createView, type Shown } from '../../../base/desk.ts';
import type { Shop } from '../../../base/shop.ts';

export interface ProfileShop {
  readonly business: BusinessHeader;
  readonly paymentTypes: readonly LedgerPaymentType[];
}

export interface ProfileShopDeps {
  readonly calls: Pick<Shop['calls'], 'customers' | 'account'>;
  readonly log: Log;
}

export interface ProfileShopDesk extends Shown<ProfileShop> {
  /** When the first of them is opened: most look at the list alone. */
  load(): void;
}

export function createProfileShop({ calls, log }: ProfileShopDeps): ProfileShopDesk {
  const { change, ...shown } = createView<ProfileShop>({ business: receiptBusinessHeader({}), paymentTypes: [] });

  async function read(load: () => Promise<Partial<ProfileShop>>): Promise<void> {
    try {
      change(await load());
    } catch (error) {
      log('profile.shopNotRead', { error: String(error) });
    }
  }

  let isAsked = false;
  return Object.freeze<ProfileShopDesk>({
    ...shown,
    load() {
      if (isAsked) return;
      isAsked = true;
      void read(async () => ({ paymentTypes: await calls.customers.loadLedgerPaymentTypes() }));
      void read(async () => ({ business: await calls.account.getBusinessDetail() }));
    },
  });
}
