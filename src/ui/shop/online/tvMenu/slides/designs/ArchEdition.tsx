import { Badges } from '../parts/Badges.tsx';
import { CodeBlock } from '../parts/CodeBlock.tsx';
import { Description } from '../parts/Description.tsx';
import { Logo } from '../parts/Logo.tsx';
import { Name } from '../parts/Name.tsx';
import { Photo } from '../parts/Photo.tsx';
import { Price } from '../parts/Price.tsx';
import type { Scene } from '../scene.ts';

export function ArchEdition({ scene }: { readonly scene: Scene }) {
  const { t, slide, shop, number, count, clock, open, offer, nextName, isRtl, announcement } = scene;
  return (
    <>
      <header className="masthead">
        <Logo scene={scene} />
        <b>
          <bdi>{shop.name}</bdi>
        </b>
        <span>
          {t('number')}{' '}
          <bdi>
            {number}/{count}
          </bdi>
          {clock && (
            <>
              {' · '}
              <bdi>{clock}</bdi>
            </>
          )}
          {open && (
            <>
              {' · '}
              <i className={open.isOpen ? undefined : 'off'}>●</i> {open.word}
            </>
          )}
        </span>
      </header>
      <Photo slide={slide}>
        <Badges scene={scene} />
      </Photo>
      <div className="details">
        <span className="category">— {t('fromThe', { cat: slide.cat.toLowerCase() })}</span>
        <Name scene={scene} />
        <Description scene={scene} />
        <Price scene={scene} split="was last" />
        {offer && <span className="offer">{t('today', { offer })}</span>}
        <CodeBlock scene={scene} size={170} />
      </div>
      <footer className="foot">
        <span dir="auto">{announcement}</span>
        {nextName && (
          <span>
            {t('nextPage')} {isRtl ? '←' : '→'} <bdi>{nextName}</bdi>
          </span>
        )}
      </footer>
    </>
  );
}
