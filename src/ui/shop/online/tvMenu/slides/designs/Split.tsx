import { Badges } from '../parts/Badges.tsx';
import { Category } from '../parts/Category.tsx';
import { CodeBlock } from '../parts/CodeBlock.tsx';
import { Description } from '../parts/Description.tsx';
import { Name } from '../parts/Name.tsx';
import { Offer } from '../parts/Offer.tsx';
import { Photo } from '../parts/Photo.tsx';
import { Price } from '../parts/Price.tsx';
import { ShopHead } from '../parts/ShopHead.tsx';
import type { Scene } from '../scene.ts';

export function Split({ scene }: { readonly scene: Scene }) {
  const { t, slide, qr, link, offer, position, nextName, announcement } = scene;
  return (
    <>
      <ShopHead scene={scene} />
      <Photo slide={slide}>
        <Badges scene={scene} />
      </Photo>
      <div className="details">
        <Category scene={scene} />
        <Name scene={scene} />
        <Description scene={scene} />
        <Price scene={scene} />
        {!qr && <Offer scene={scene} />}
        <CodeBlock scene={scene} size={180}>
          <bdi>{link}</bdi>
          {offer && <br />}
          <Offer scene={scene} />
        </CodeBlock>
      </div>
      <footer className="foot">
        <bdi>{position}</bdi>
        {nextName && (
          <span>
            {t('next')}: <bdi>{nextName}</bdi>
          </span>
        )}
        <span dir="auto">{announcement}</span>
      </footer>
    </>
  );
}
