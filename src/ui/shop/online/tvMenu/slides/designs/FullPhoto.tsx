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

export function FullPhoto({ scene }: { readonly scene: Scene }) {
  const { t, slide, link, position, nextName, announcement } = scene;
  return (
    <>
      <Photo slide={slide} />
      <div className="top">
        <ShopHead scene={scene} />
        {nextName && (
          <span className="soft">
            {t('next')}: <bdi>{nextName}</bdi> · <bdi>{position}</bdi>
          </span>
        )}
      </div>
      <div className="details">
        <Category scene={scene} />
        <Badges scene={scene} />
        <Name scene={scene} />
        <Description scene={scene} />
        <Price scene={scene} />
        <Offer scene={scene} />
      </div>
      <CodeBlock scene={scene} size={170}>
        <bdi>{announcement || link}</bdi>
      </CodeBlock>
    </>
  );
}
