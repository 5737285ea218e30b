import { expect, test } from 'vitest';
import { memoryPageStore } from '../../../../test/support/memoryPageStore.ts';
import { createStoreLinks } from './storeLinks.ts';

const BUILT = 'https://built.example';
const linksOf = (settings: object, store = memoryPageStore()) => createStoreLinks(store, BUILT).storeLinks({ ...settings });

test.each([
  [
    'a base and a name',
    { storeBaseUrl: 'https://a.example/ ', slug: '/my shop/' },
    'https://a.example/my%20shop',
    'https://a.example/my%20shop/tv',
  ],
  [
    'links of its own',
    { storeUrl: 'https://s.example/', tvUrl: 'https://tv.example/x/' },
    'https://s.example',
    'https://tv.example/x',
  ],
  ['only a name', { slug: 'tea' }, `${BUILT}/tea`, `${BUILT}/tea/tv`],
  ['a base that is no address', { storeBaseUrl: 'javascript:alert(1)', slug: 'tea' }, `${BUILT}/tea`, `${BUILT}/tea/tv`],
  ['nothing', {}, '', ''],
])('the links of an online store with %s are right', (_, settings, storeUrl, tvUrl) =>
  expect(linksOf(settings)).toMatchObject({ storeUrl, tvUrl }),
);

test('the base of a full store link is remembered, also after a restart, for a store with only a name', () => {
  const store = memoryPageStore();
  linksOf({ storeUrl: 'https://a.example/shops/my%20shop', slug: 'my shop' }, store);
  expect(linksOf({ slug: 'other' }, store)).toMatchObject({
    base: 'https://a.example/shops',
    storeUrl: 'https://a.example/shops/other',
  });
});
