import { expect, test } from 'vitest';
import { accepted, offline, openPageShop } from '../../../../../test/support/pageShop.ts';
import { createShareDesk } from './shareDesk.ts';

const open = (store: object, tv: object | null) => {
  const { shop, logged } = openPageShop({
    answer: ({ url }) => (url.includes('QrDesign') ? accepted({ data: store }) : tv ? accepted({ data: tv }) : offline),
  });
  const desk = createShareDesk(shop, 'Green Mill');
  desk.open();
  return { desk, logged };
};

test('the share page has the saved QR design and the language of the TV menu', async () => {
  const { desk } = open(
    { slug: 'mill', isLive: true, qr: { fg: '#075E54' } },
    { storeBaseUrl: 'https://s.example', tv: { lang: 'HI' } },
  );
  await expect.poll(() => desk.view().tvLanguage).toBe('hi');
  expect(desk.view().store).toMatchObject({ slug: 'mill', isLive: true, name: 'Green Mill', storeUrl: 'https://s.example/mill' });
  expect(desk.draft.view().saved.fg).toBe('#075e54');
});

test('the share page loads even when the language of the TV menu can’t be read', async () => {
  const { desk, logged } = open({ slug: '', storeName: 'Mill & Co' }, null);
  await expect.poll(() => logged).toContain('share.noTvLanguage');
  expect(desk.view()).toMatchObject({ store: { slug: '', name: 'Mill & Co', storeUrl: '' }, problem: null, tvLanguage: null });
});
