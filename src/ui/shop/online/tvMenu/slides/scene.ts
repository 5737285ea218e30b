// Everything that the television shows at one moment. The owner's switches are checked only here: a design draws whatever it gets.

import type { StorePreview } from '../../../../../rules/shop/online/store/storePreview.ts';
import type { TvRecord } from '../../../../../rules/shop/online/store/tvRecord.ts';
import { type TvTranslate, tvMenuDirection, tvMenuText } from '../../storeLook/tvWords.ts';
import type { TvSlide } from './tvSlides.ts';

export interface SceneInput {
  readonly store: StorePreview;
  readonly tv: TvRecord;
  /** At least one. */
  readonly slides: readonly [TvSlide, ...TvSlide[]];
  /** Counts the slides from 0, and may be higher than their number. */
  readonly at: number;
  /** The address of the code's picture; empty without one. */
  readonly qr: string;
  readonly link: string;
  readonly clock: string;
}

export interface Scene extends Pick<SceneInput, 'link'> {
  readonly t: TvTranslate;
  readonly isRtl: boolean;
  readonly shop: StorePreview['shop'];
  readonly slide: TvSlide;
  /** From 0. */
  readonly index: number;
  readonly count: number;
  /** "2 / 12" */
  readonly position: string;
  /** "02" */
  readonly number: string;
  /** The name of the next product; empty when there is none, or when the owner has switched it off. */
  readonly nextName: string;
  /** This and the next two are null when there are too few slides. */
  readonly next: TvSlide | null;
  readonly previous: TvSlide | null;
  readonly beforePrevious: TvSlide | null;
  /** The slides from this one on. */
  readonly upcoming: readonly TvSlide[];
  /** From here on, whatever the owner has switched off is empty or null. */
  readonly description: string;
  readonly price: Pick<TvSlide, 'price' | 'was' | 'amount' | 'currency'> | null;
  readonly offer: string;
  readonly announcement: string;
  readonly clock: string;
  readonly open: { readonly isOpen: boolean; readonly word: string; readonly sentence: string } | null;
  readonly qr: string;
  readonly showsNext: boolean;
}

const STRIP = 5; // the most products that are shown side by side

const twoDigits = (number: number): string => String(number).padStart(2, '0');

function openOf({ ordering }: StorePreview, t: TvTranslate): Scene['open'] {
  const { openNow, nextOpening } = ordering;
  if (openNow === null) return null;
  if (openNow) return { isOpen: true, word: t('open'), sentence: t('openNow') };
  return { isOpen: false, word: t('closed'), sentence: [t('closed'), nextOpening].filter(Boolean).join(' · ') };
}

export function sceneOf({ store, tv, slides, at, qr, link, clock }: SceneInput): Scene {
  const t = tvMenuText(tv.lang);
  const count = slides.length;
  const index = at % count;
  const slideAt = (place: number): TvSlide => slides[(place + 2 * count) % count] ?? slides[0];
  const slide = slideAt(index);
  return {
    t,
    isRtl: tvMenuDirection(tv.lang) === 'rtl',
    shop: store.shop,
    slide,
    index,
    count,
    position: `${index + 1} / ${count}`,
    number: twoDigits(index + 1),
    nextName: tv.showNext && count > 1 ? slideAt(index + 1).name : '',
    next: count > 1 ? slideAt(index + 1) : null,
    previous: count > 1 ? slideAt(index - 1) : null,
    beforePrevious: count > 2 ? slideAt(index - 2) : null,
    upcoming: slides.slice(0, STRIP).map((_, ahead) => slideAt(index + ahead)),
    description: tv.showDesc ? slide.desc : '',
    price: tv.showPrice ? slide : null,
    offer: tv.showOffer ? (store.offers[0]?.title.trim() ?? '') : '',
    announcement: tv.message.trim() || store.ordering.announcement,
    clock: tv.showClock ? clock : '',
    open: tv.showClock ? openOf(store, t) : null,
    qr: tv.showQr ? qr : '',
    link,
    showsNext: tv.showNext,
  };
}
