import { Badges } from '../parts/Badges.tsx';
import { Category } from '../parts/Category.tsx';
import { CodeBlock } from '../parts/CodeBlock.tsx';
import { Description } from '../parts/Description.tsx';
import { Logo } from '../parts/Logo.tsx';
import { Name } from '../parts/Name.tsx';
import { Offer } from '../parts/Offer.tsx';
import { Photo } from '../parts/Photo.tsx';
import { Price } from '../parts/Price.tsx';
import type { Scene } from '../scene.ts';

export function Bento({ scene }: { readonly scene: Scene }) {
  const { t, slide, position, announcement, price, qr, clock, open, next, showsNext } = scene;
  return (
    <>
      <Photo slide={slide} className="tile">
        <span className="place">
          <bdi>{position}</bdi>
        </span>
        <Badges scene={scene} />
        {announcement && (
          <span className="say" dir="auto">
            {announcement}
          </span>
        )}
      </Photo>
      <div className="tile text">
        <Category scene={scene} />
        <Name scene={scene} />
        <Description scene={scene} />
        <Offer scene={scene} />
      </div>
      {price && (
        <div className="tile accent">
          <Price scene={scene} split="was first" />
        </div>
      )}
      {qr && (
        <div className="tile scan">
          <CodeBlock scene={scene} size={190} />
        </div>
      )}
      <div className="tile home">
        <Logo scene={scene} />
        {clock && (
          <span>
            <bdi>{clock}</bdi>
            {open && (
              <>
                <br />
                {open.word}
              </>
            )}
          </span>
        )}
      </div>
      {showsNext && next && (
        <div className="tile after">
          <Photo slide={next} />
          <span>
            {t('next')}
            <span className="cut" dir="auto">
              {next.name}
            </span>
          </span>
        </div>
      )}
    </>
  );
}
