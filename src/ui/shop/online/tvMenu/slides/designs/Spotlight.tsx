import { Badges } from '../parts/Badges.tsx';
import { Category } from '../parts/Category.tsx';
import { CodeBlock } from '../parts/CodeBlock.tsx';
import { Description } from '../parts/Description.tsx';
import { Name } from '../parts/Name.tsx';
import { Offer } from '../parts/Offer.tsx';
import { Photo } from '../parts/Photo.tsx';
import { ShopHead } from '../parts/ShopHead.tsx';
import type { Scene } from '../scene.ts';

const ROOM = 6; // characters of a price that fit on the sticker in full size

export function Spotlight({ scene }: { readonly scene: Scene }) {
  const { t, slide, price, link, position, nextName, announcement } = scene;
  return (
    <>
      <ShopHead scene={scene} />
      <div className="details">
        <Category scene={scene} />
        <Name scene={scene} />
        <Description scene={scene} />
        <Badges scene={scene} />
      </div>
      <Photo slide={slide} />
      <div className="side">
        {price && (
          <div className="sticker">
            {price.was ? <s dir="ltr">{price.was}</s> : <span>{t('only')}</span>}
            <b style={{ fontSize: `calc(${Math.min(1, ROOM / price.amount.length)} * 112 * var(--u))` }}>{price.amount}</b>
            <span>{price.currency}</span>
          </div>
        )}
        <Offer scene={scene} />
      </div>
      <footer className="foot">
        <span dir="auto">{announcement}</span>
        {nextName && (
          <span>
            {t('next')}: <bdi>{nextName}</bdi> · <bdi>{position}</bdi>
          </span>
        )}
        <CodeBlock scene={scene} size={140}>
          <bdi>{link}</bdi>
        </CodeBlock>
      </footer>
    </>
  );
}
