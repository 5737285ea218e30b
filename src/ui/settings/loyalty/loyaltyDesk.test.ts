import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../test/support/pageShop.ts';
import type { DesktopRequest, RouterReply } from '../../../contracts/requests.ts';
import { createLoyaltyDesk, type LoyaltyField } from './loyaltyDesk.ts';

const SETTINGS = { 'GENERAL.LOYALTYPERCENTAGE': '1.005', 'GENERAL.LOYALTYMINREDEEM': '50' };

async function openDesk(held: object = SETTINGS, save: () => RouterReply = () => accepted()) {
  const saved: unknown[] = [];
  const answer = ({ method, data }: DesktopRequest) => {
    if (method === 'GET') return accepted({ data: Object.entries(held).map(([name, value]) => ({ name, value })) });
    saved.push(data);
    return save();
  };
  const { shop } = openPageShop({ answer });
  const desk = createLoyaltyDesk(shop);
  await desk.load();
  return { desk, saved };
}

test('a save replaces only the changed loyalty settings of the server', async () => {
  const { desk, saved } = await openDesk();
  expect(desk.view().texts).toEqual({ loyaltyPercentage: '1.01', loyaltyMinRedeem: '50', loyaltyMaxRedeemPercent: '100' });
  desk.type('loyaltyMinRedeem', ' ');
  desk.type('loyaltyMaxRedeemPercent', '40.5');
  await desk.save();
  expect(saved).toEqual([{ loyaltyPercentage: 1.005, loyaltyMinRedeem: 0, loyaltyMaxRedeemPercent: 40.5 }]);
  expect(desk.view()).toMatchObject({ isUnsaved: false, texts: { loyaltyMinRedeem: '0' }, outcome: { isSaved: true } });
});

test.each<[LoyaltyField, string, string]>([
  ['loyaltyPercentage', '2.255', 'settings.loyaltyPercentDecimals'],
  ['loyaltyMinRedeem', '1e3', 'settings.loyaltyMinRedeemInvalid'],
  ['loyaltyMaxRedeemPercent', '0', 'settings.loyaltyMaxRedeemRange'],
])('%s "%s" is refused before it is sent', async (field, typed, text) => {
  const { desk, saved } = await openDesk();
  desk.type(field, typed);
  await desk.save();
  expect([desk.view().problem, desk.view().texts[field], saved]).toEqual([{ text, field }, typed, []]);
});

test('a server that can’t store how points are spent still stores how they are earned', async () => {
  const { desk, saved } = await openDesk({ 'GENERAL.LOYALTYREDEEMREADY': '0', 'GENERAL.LOYALTYMAXREDEEMPERCENT': '0' });
  expect(desk.view().isRedeemReady).toBe(false);
  desk.type('loyaltyPercentage', '2');
  await desk.save();
  expect(saved).toEqual([{ loyaltyPercentage: 2, loyaltyMinRedeem: 0, loyaltyMaxRedeemPercent: 0 }]);
});

test('a refused save keeps what was typed', async () => {
  const { desk } = await openDesk(SETTINGS, () => offline);
  desk.type('loyaltyPercentage', '3');
  await desk.save();
  expect(desk.view()).toMatchObject({ isUnsaved: true, isSaving: false, texts: { loyaltyPercentage: '3' }, outcome: null });
  expect(desk.view().problem).toMatchObject({ text: { words: expect.stringContaining('internet') } });
});

test('loyalty settings that can’t be loaded are shown as missing', async () => {
  const { shop } = openPageShop({ answer: () => offline });
  const desk = createLoyaltyDesk(shop);
  await desk.load();
  expect(desk.view().state).toBe('missing');
});
