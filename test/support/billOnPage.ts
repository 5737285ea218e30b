// Puts a bill into the cart before the page loads, as after a power cut, so that tests can start there without choosing products.

import type { Page } from 'playwright-core';
import type { JsonRecord } from '../../src/rules/values.ts';
import { isRecord, parse, recordOf, recordsOf } from '../../src/rules/values.ts';
import { businessDraftTag } from '../../src/ui/shop/billing/cart/cartDrafts.ts';
import { askTill, keep, kept, openAnew } from './tillPage.ts';

export interface BillOnPage {
  /** One piece each of the shop's first products, at these prices. */
  readonly prices: readonly number[];
  readonly customer?: JsonRecord;
  readonly orderDiscount?: JsonRecord;
  readonly extraCharges?: readonly JsonRecord[];
}

export async function recordsAt(page: Page, url: string): Promise<readonly JsonRecord[]> {
  const reply = await askTill(page, 'GET', url);
  return reply.ok && isRecord(reply.data) ? recordsOf(reply.data.data) : [];
}

/** Opens the screen with this bill in the cart. The register must be open. */
export async function openWithBill(page: Page, screen: string, { prices, ...bill }: BillOnPage): Promise<void> {
  let products: readonly JsonRecord[] = [];
  while (products.length < prices.length) products = await recordsAt(page, '/v3/Product/list'); // not downloaded yet
  const items = prices.map((sellingPrice, at) => {
    const { uuid, serverId, title, skuCode, barCode } = products[at] ?? {};
    return { id: at + 1, productUUID: uuid, productId: serverId, name: title, skuCode, barCode, sellingPrice, quantity: 1 };
  });
  const [{ diningOptionid: id, name } = {}] = await recordsAt(page, '/v3/list/DiningOption'); // as in every new bill
  const draft = `pos.cartDraft.${businessDraftTag((await kept(page, 'businessId')) ?? '')}`;
  const isThere = async () => recordsOf(recordOf(parse(await kept(page, draft))).items).length === items.length;
  do {
    await keep(page, draft, JSON.stringify({ items, ...bill, diningOption: { id, name } }));
    await openAnew(page, screen);
  } while (!(await isThere())); // the previous page may have cleared the cart of its own sale at the same moment
}

/** Opens the payment screen with this bill. */
export async function payOnPage(page: Page, bill: BillOnPage): Promise<void> {
  await openWithBill(page, 'payment', bill);
  await page
    .getByRole('button', { name: /^Cash(?! Register)/ })
    .first()
    .waitFor();
}
