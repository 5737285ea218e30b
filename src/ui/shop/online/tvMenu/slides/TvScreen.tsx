import { type ComponentType, type CSSProperties, useRef } from 'react';
import type { TvDesign } from '../../../../../rules/shop/online/store/tvRecord.ts';
import { classNames } from '../../../../kit/base/classNames.ts';
import { tvMenuDirection, tvMenuText } from '../../storeLook/tvWords.ts';
import { tvAccentColours } from './accentColours.ts';
import { ArchEdition } from './designs/ArchEdition.tsx';
import { Bento } from './designs/Bento.tsx';
import { Carousel } from './designs/Carousel.tsx';
import { FullPhoto } from './designs/FullPhoto.tsx';
import { OrderTicket } from './designs/OrderTicket.tsx';
import { Pinboard } from './designs/Pinboard.tsx';
import { Poster } from './designs/Poster.tsx';
import { Showcase } from './designs/Showcase.tsx';
import { Split } from './designs/Split.tsx';
import { Spotlight } from './designs/Spotlight.tsx';
import { type Scene, type SceneInput, sceneOf } from './scene.ts';
import type { TvSlide } from './tvSlides.ts';
import { useClockText } from './useClockText.tsx';
import { usePortrait } from './usePortrait.tsx';
import './tv.css';

const DESIGNS: Readonly<Record<TvDesign, ComponentType<{ readonly scene: Scene }>>> = {
  1: Split,
  2: FullPhoto,
  3: Spotlight,
  4: Poster,
  5: Showcase,
  6: OrderTicket,
  7: ArchEdition,
  8: Pinboard,
  9: Bento,
  10: Carousel,
};

export interface TvScreenProps extends Omit<SceneInput, 'slides' | 'clock'> {
  readonly slides: readonly TvSlide[];
  readonly paused?: boolean;
}

/** One product as the television shows it. The element around it needs the class `tv-box` and a size of its own. */
export function TvScreen({ store, tv, slides, at, qr, link, paused = false }: TvScreenProps) {
  const box = useRef<HTMLDivElement>(null);
  const isPortrait = usePortrait(box);
  const clock = useClockText();
  const [first, ...others] = slides;
  const style: CSSProperties & Record<`--${string}`, string> = {
    ...tvAccentColours(tv, store.ordering.themeColor),
    '--speed': `${tv.speed}s`,
    '--dur': `${tv.speed + 1}s`,
  };
  const look = classNames('tvs', `d${tv.design}`, tv.theme, isPortrait && 'portrait', `tr-${tv.effect}`, paused && 'paused');
  const Design = DESIGNS[tv.design];
  const t = tvMenuText(tv.lang);
  return (
    <div ref={box} className={look} dir={tvMenuDirection(tv.lang)} lang={tv.lang || 'en'} style={style}>
      {first ? (
        <>
          <div key={`${tv.design} ${at}`} className={classNames('scene', slides[at % slides.length]?.soldOut && 'soldOut')}>
            <Design scene={sceneOf({ store, tv, slides: [first, ...others], at, qr, link, clock })} />
          </div>
          <i key={`bar ${at} ${tv.speed}`} className="bar" />
        </>
      ) : (
        <div className="nothing">
          <b dir="auto">{store.shop.name || t('yourMenu')}</b>
          <small>{t('emptyHint')}</small>
        </div>
      )}
    </div>
  );
}
