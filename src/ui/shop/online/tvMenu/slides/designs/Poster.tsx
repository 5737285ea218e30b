import { Badges } from '../parts/Badges.tsx';
import { Category } from '../parts/Category.tsx';
import { Clock } from '../parts/Clock.tsx';
import { CodeBlock } from '../parts/CodeBlock.tsx';
import { Description } from '../parts/Description.tsx';
import { Logo } from '../parts/Logo.tsx';
import { Name } from '../parts/Name.tsx';
import { Offer } from '../parts/Offer.tsx';
import { Photo } from '../parts/Photo.tsx';
import { Price } from '../parts/Price.tsx';
import type { Scene } from '../scene.ts';

const GAP = '   •   ';

export function Poster({ scene }: { readonly scene: Scene }) {
  const { t, slide, shop, number, nextName, link, announcement } = scene;
  return (
    <>
      <div className="upright">
        <Category scene={scene} />
      </div>
      <Photo slide={slide}>
        <Badges scene={scene} />
      </Photo>
      <div className="details">
        <div className="head">
          <Logo scene={scene} />
          <span className="shop">
            <bdi>{shop.name}</bdi>
          </span>
          <Clock scene={scene} />
        </div>
        <span className="category">
          {t('number')} {number}
          {nextName && (
            <>
              {' · '}
              {t('next').toLowerCase()}: <bdi>{nextName}</bdi>
            </>
          )}
        </span>
        <Name scene={scene} />
        <Description scene={scene} />
        <Price scene={scene} />
        <Offer scene={scene} />
        <CodeBlock scene={scene} size={170}>
          <bdi>{link}</bdi>
        </CodeBlock>
      </div>
      <div className="band">
        <span>
          {announcement && announcement + GAP}
          {t('scanToOrder')}: <bdi>{link}</bdi>
          {announcement && GAP + announcement}
        </span>
      </div>
    </>
  );
}
