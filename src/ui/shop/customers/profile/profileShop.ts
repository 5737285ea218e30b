// The shop's details for a customer's papers, and its payment types. They are the same for every profile, so they are read once.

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
  /** Called when the first profile is opened: most users only look at the list. */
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
