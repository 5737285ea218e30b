// The menu on a television, as it fills one: ?section=tv&design=3&theme=light&tv=ar. Without a design all ten stand side by side.

import { DEFAULT_QR_DESIGN } from '../../rules/shop/online/store/qrDesign.ts';
import { readStorePreview } from '../../rules/shop/online/store/storePreview.ts';
import { normaliseTvRecord, TV_DESIGNS, type TvDesign } from '../../rules/shop/online/store/tvRecord.ts';
import { qrSvg, svgDataUrl } from '../kit/codes/qrSvg.ts';
import { TvScreen } from '../shop/online/tvMenu/slides/TvScreen.tsx';
import { buildTvSlides } from '../shop/online/tvMenu/slides/tvSlides.ts';
import { useSlideIndex } from '../shop/online/tvMenu/useSlideIndex.tsx';
import { PHOTOS } from './photos.ts';

const LINK = 'shop.example/green-mill';
const CODE = svgDataUrl(qrSvg(`https://${LINK}?src=tv`, DEFAULT_QR_DESIGN, ''));
const COLOURS = ['#1f7a4d', '#8a3b12', '#b3261e', '#1e3a8a', '#1f7a4d', '#5b3a1e', '#7f1d1d', '#1f7a4d', '#5b21b6', '#0f766e'];

const STORE = readStorePreview({
  store: { name: 'Green Mill Café', open: true, announcement: 'Fresh puffs from 4 pm' },
  categories: [
    { categoryId: 1, categoryName: 'Café' },
    { categoryId: 2, categoryName: 'Bakery & breakfast' },
  ],
  products: [
    ['Masala chai', PHOTOS.chai, 30, 5, 4, 'Ginger, cardamom and clove, boiled with fresh milk.'],
    ['Filter coffee', PHOTOS.coffee, 40, 0, 60, 'Strong, from our own roast.'],
    ['Butter croissant with almond cream and a little honey', PHOTOS.bread, 1234567.89, 0.89, 60, 'Baked at six.'],
    ['Veg puff', '', 30, 0, 0, ''],
  ].map(([title, photo, price, discount, availableQuantity, description], at) => ({
    ...{ productId: at, categoryId: at < 2 ? 1 : 2, title, photo, price, discount, availableQuantity, description },
    checkStock: true,
  })),
});

export function TvPage({ asked }: { readonly asked: URLSearchParams }) {
  const alone = TV_DESIGNS.filter((design) => String(design) === asked.get('design'));
  const set = { theme: asked.get('theme'), lang: asked.get('tv'), effect: asked.get('effect'), speed: 5, skipSoldOut: false };
  const slides = buildTvSlides({ ...STORE, currency: '₹' }, normaliseTvRecord(set));
  const first = Number(asked.get('at'));
  const [index] = useSlideIndex(slides.length, 5, asked.has('at'));
  const screen = (design: TvDesign) => (
    <div key={design} className="tv-box" style={{ aspectRatio: asked.get('shape') ?? '16/9' }}>
      <TvScreen
        store={STORE}
        tv={normaliseTvRecord({ ...set, design, color: COLOURS[design - 1] })}
        slides={slides}
        at={index + first}
        qr={CODE}
        link={LINK}
        paused={asked.has('at')}
      />
    </div>
  );
  if (alone[0]) return screen(alone[0]);
  return <main style={{ display: 'grid', gridTemplateColumns: 'repeat(2, 1fr)', gap: 16 }}>{TV_DESIGNS.map(screen)}</main>;
}
