import { Badges } from '../parts/Badges.tsx';
import { Category } from '../parts/Category.tsx';
import { CodeBlock } from '../parts/CodeBlock.tsx';
import { Name } from '../parts/Name.tsx';
import { Offer } from '../parts/Offer.tsx';
import { Photo } from '../parts/Photo.tsx';
import { Price } from '../parts/Price.tsx';
import { ShopHead } from '../parts/ShopHead.tsx';
import type { Scene } from '../scene.ts';

/** Tilts each photo a little, by -2.5 to 2.4 degrees, and always in the same way. */
const askew = (index: number) => `${(((index * 37) % 50) / 10 - 2.5).toFixed(1)}deg`;
const NO_BREAK = ' '; // keeps the line of an empty caption

export function Pinboard({ scene }: { readonly scene: Scene }) {
  const { t, slide, index, position, previous, beforePrevious, next, showsNext, description, price, offer, announcement } = scene;
  return (
    <>
      <div className="pile">
        {beforePrevious && <Photo slide={beforePrevious} style={{ rotate: '-6deg' }} />}
        {previous && <Photo slide={previous} style={{ rotate: '4deg' }} />}
        <Photo slide={slide} style={{ rotate: askew(index) }}>
          <i className="stickyTape" />
          <i className="stickyTape" />
          <span className="caption">
            <span className="cut" dir="auto">
              {description || NO_BREAK}
            </span>
            <bdi>{position}</bdi>
          </span>
          <Badges scene={scene} />
        </Photo>
      </div>
      <ShopHead scene={scene} />
      <div className="details">
        <Category scene={scene} />
        <Name scene={scene} />
        {(price || offer) && (
          <div className="note">
            {price && t(price.was ? 'specialPrice' : 'only')}
            <Price scene={scene} />
            <Offer scene={scene} />
          </div>
        )}
        <CodeBlock scene={scene} size={170} />
        {announcement && <span dir="auto">📌 {announcement}</span>}
      </div>
      {showsNext && next && (
        <div className="peek">
          <Photo slide={next} />
          {t('next').toLowerCase()}…
        </div>
      )}
    </>
  );
}
