import { expect, test } from 'vitest';
import { readStorePreview } from '../../../../../rules/shop/online/store/storePreview.ts';
import { DEFAULT_TV, type TvRecord } from '../../../../../rules/shop/online/store/tvRecord.ts';
import { tvAccentColours } from './accentColours.ts';
import { clockText } from './clockText.ts';
import { sceneOf } from './scene.ts';
import { formatTvMoney } from './tvMoney.ts';
import { buildTvSlides, type TvSlide } from './tvSlides.ts';

const product = (name: string, more: object = {}) => ({
  productId: name,
  categoryId: 2,
  title: name,
  price: 100,
  photo: '/a.png',
  ...more,
});
const storeOf = (products: readonly object[], more: object = {}) =>
  readStorePreview({
    store: { name: 'Green Mill', open: true, ...more },
    categories: [
      { id: 'all', name: 'All' },
      { categoryId: 1, categoryName: 'Drinks' },
      { id: 2, name: 'Snacks' },
    ],
    products,
  });
const slidesOf = (products: readonly object[], tv: Partial<TvRecord> = {}) =>
  buildTvSlides({ ...storeOf(products), currency: '₹' }, { ...DEFAULT_TV, skipSoldOut: false, ...tv });

test.each([
  [{ discount: 20 }, { price: '₹ 80.00', was: '₹ 100.00' }],
  [{ discount: 100 }, { price: '₹ 100.00', was: null }],
  [{ discount: -5 }, { price: '₹ 100.00', was: null }],
  [
    { checkStock: true, availableQuantity: 0 },
    { soldOut: true, left: null },
  ],
  [
    { checkStock: true, availableQuantity: 3.7 },
    { soldOut: false, left: 3 },
  ],
  [
    { checkStock: true, availableQuantity: 6 },
    { soldOut: false, left: null },
  ],
  [
    { checkStock: false, availableQuantity: 0 },
    { soldOut: false, left: null },
  ],
  [{ photo: 'https://x.example/i/no_main_product.PNG?v=2' }, { img: null }],
])('a product %o is shown as %o', (more, shown) => {
  expect(slidesOf([product('tea', more)])[0]).toMatchObject(shown);
});

test('slides follow the order of the menu, without what the owner leaves out', () => {
  const all = [
    product('puff'),
    product('lassi', { categoryId: 1 }),
    product('gone', { checkStock: true, availableQuantity: 0 }),
    product('plain', { photo: '' }),
    product('nowhere', { categoryId: 9 }),
  ];
  const names = (tv: Partial<TvRecord>) => slidesOf(all, tv).map(({ name }) => name);
  expect(names({})).toEqual(['lassi', 'puff', 'gone', 'plain']);
  expect(names({ skipSoldOut: true, skipNoPhoto: true })).toEqual(['lassi', 'puff']);
  expect([names({ categoryIds: ['1'] }), names({ categoryIds: [] }).length]).toEqual([['lassi'], 4]);
});

test('prices, colours and times are prepared for the TV', () => {
  expect([formatTvMoney(1.5, 'KD'), formatTvMoney(1.5, 'bhd'), formatTvMoney(Number.NaN, '₹')]).toEqual([
    'KD 1.500',
    'bhd 1.500',
    '₹ 0.00',
  ]);
  const accent = { '--accent': '#1F7A4D', '--acc-t': '#84b69d', '--acc-l': '#579b7a', '--acc-d': '#0e3723' };
  expect(tvAccentColours({ color: 'red', theme: 'dark' }, '#12')).toEqual(accent);
  expect(tvAccentColours({ color: '#111827', theme: 'dark' }, '')['--acc-t']).toBe('#c4c5c9');
  expect([0, 9, 12, 23].map((hour) => clockText(new Date(2026, 0, 1, hour, 5)))).toEqual([
    '12:05 AM',
    '9:05 AM',
    '12:05 PM',
    '11:05 PM',
  ]);
});

test('a scene has the current slide and its neighbours, without the parts that are switched off', () => {
  const [first, ...others] = slidesOf(['a', 'b', 'c'].map((name) => product(name))) as readonly [TvSlide, ...TvSlide[]];
  const store = storeOf([], { open: false, nextOpening: 'Mon 8 AM', announcement: 'Fresh bread' });
  const sceneAt = (at: number, tv: Partial<TvRecord> = {}, slides: readonly [TvSlide, ...TvSlide[]] = [first, ...others]) =>
    sceneOf({ store, tv: { ...DEFAULT_TV, ...tv }, slides, at, qr: 'data:', link: 'x.example', clock: '1:42 PM' });
  expect(sceneAt(3)).toMatchObject({
    slide: { name: 'a' },
    previous: { name: 'c' },
    beforePrevious: { name: 'b' },
    nextName: 'b',
    position: '1 / 3',
    number: '01',
    upcoming: [{ name: 'a' }, { name: 'b' }, { name: 'c' }],
    open: { sentence: 'Closed · Mon 8 AM' },
    announcement: 'Fresh bread',
  });
  const off = { showPrice: false, showDesc: false, showQr: false, showClock: false, showNext: false, message: ' Hello ' };
  expect(sceneAt(0, off)).toMatchObject({ price: null, qr: '', clock: '', open: null, nextName: '', announcement: 'Hello' });
  const alone = { slide: { name: 'a' }, nextName: '', next: null, previous: null, beforePrevious: null };
  expect(sceneAt(5, {}, [first])).toMatchObject(alone);
});
