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

export function Showcase({ scene }: { readonly scene: Scene }) {
  const { t, slide, price, upcoming, showsNext, position, link, announcement } = scene;
  return (
    <>
      <ShopHead scene={scene} />
      <div className="details">
        <Category scene={scene} />
        <Name scene={scene} />
        <Description scene={scene} />
        <Price scene={scene} />
        <Offer scene={scene} />
        <CodeBlock scene={scene} size={150}>
          <bdi>{announcement || link}</bdi>
        </CodeBlock>
      </div>
      <Photo slide={slide}>
        <Badges scene={scene} />
      </Photo>
      <div className="strip">
        <p>
          {t(showsNext ? 'upNext' : 'onOurMenu')} · <bdi>{position}</bdi>
        </p>
        {upcoming.map((one, ahead) => (
          <div key={one.id} className={ahead === 0 ? 'on' : undefined}>
            <Photo slide={one} />
            <span>
              <span className="cut" dir="auto">
                {one.name}
              </span>
              {price && <bdi>{one.price}</bdi>}
            </span>
          </div>
        ))}
      </div>
    </>
  );
}
