import { expect, test } from 'vitest';
import { openPageShop } from '../../../../test/support/pageShop.ts';

test('a receipt layout stored on this computer is read back unchanged, with the server’s logo', () => {
  const settings = { 'RECEIPT.BILLLOGOWEBURL': 'https://a.example/logo.png' };
  const { receipt } = openPageShop({ stored: { 'RECEIPT.BUSINESS_LOGO': 'data:old' }, settings }).shop;
  const spacing = { paddingTop: 4, paddingBottom: 0, paddingLeft: 1.5, paddingRight: 2, lineSpacing: 1.2 };
  const layout = { showItemCode: true, showBalanceAmount: false, termsAndConditions: 'No returns', ...spacing };
  receipt.saveLocalReceiptLayout(layout);
  expect(receipt.readLocalReceiptLayout()).toEqual({ ...layout, businessLogo: '' });
  expect(receipt.readReceiptSettings()).toMatchObject({ ...layout, businessLogo: 'https://a.example/logo.png' });
});
