import { Badges } from '../parts/Badges.tsx';
import { Category } from '../parts/Category.tsx';
import { Clock } from '../parts/Clock.tsx';
import { CodeBlock } from '../parts/CodeBlock.tsx';
import { Description } from '../parts/Description.tsx';
import { Logo } from '../parts/Logo.tsx';
import { Name } from '../parts/Name.tsx';
import { Offer } from '../parts/Offer.tsx';
import { OpenState } from '../parts/OpenState.tsx';
import { Photo } from '../parts/Photo.tsx';
import { Price } from '../parts/Price.tsx';
import type { Scene } from '../scene.ts';

const MOST_DOTS = 30;

export function Carousel({ scene }: { readonly scene: Scene }) {
  const { t, slide, shop, index, count, position, previous, next, nextName, price, announcement } = scene;
  return (
    <>
      <header className="head">
        <Logo scene={scene} />
        <span className="shop">
          <bdi>{shop.name}</bdi>
        </span>
        <span className="soft" dir="auto">
          {announcement}
        </span>
        <OpenState scene={scene} />
        <Clock scene={scene} />
      </header>
      <div className="rail">
        {previous && <Photo slide={previous} className="aside" />}
        <Photo slide={slide} className="now">
          <Badges scene={scene} />
          {nextName && next && (
            <span className="after">
              {t('next')} · <bdi>{nextName}</bdi>
            </span>
          )}
          {price && (
            <span className="pill">
              <Price scene={scene} />
            </span>
          )}
        </Photo>
        {next && <Photo slide={next} className="aside" />}
      </div>
      <div className="low">
        <div className="details">
          <Category scene={scene} />
          <Name scene={scene} />
          <Description scene={scene} />
        </div>
        {count <= MOST_DOTS ? (
          <div className="dots">
            {Array.from({ length: count }, (_, at) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the dots differ only in their place
              <i key={at} className={at === index ? 'on' : undefined} />
            ))}
          </div>
        ) : (
          <bdi>{position}</bdi>
        )}
        <CodeBlock scene={scene} size={150} />
        <Offer scene={scene} />
      </div>
    </>
  );
}
