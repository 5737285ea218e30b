import { Fragment } from 'react';
import { ticketDay } from '../clockText.ts';
import { Clock } from '../parts/Clock.tsx';
import { CodeBlock } from '../parts/CodeBlock.tsx';
import { Description } from '../parts/Description.tsx';
import { Logo } from '../parts/Logo.tsx';
import { Name } from '../parts/Name.tsx';
import { OpenState } from '../parts/OpenState.tsx';
import { Photo } from '../parts/Photo.tsx';
import { Price } from '../parts/Price.tsx';
import type { Scene } from '../scene.ts';

export function OrderTicket({ scene }: { readonly scene: Scene }) {
  const { t, slide, shop, price, number, count, clock, open, offer, nextName, isRtl, link, announcement } = scene;
  const printed = [ticketDay(new Date()), clock, open?.word.toUpperCase()].filter(Boolean);
  return (
    <>
      {slide.img && <img className="behind" src={slide.img} alt="" />}
      <div className="head">
        <OpenState scene={scene} />
        <Clock scene={scene} />
      </div>
      <Photo slide={slide} />
      <div className="foot">
        {nextName && (
          <span>
            {t('next').toUpperCase()} {isRtl ? '‹' : '›'} <bdi>{nextName}</bdi>
          </span>
        )}
        <span dir="auto">{announcement}</span>
      </div>
      <div className="ticket">
        <div className="letterhead">
          <Logo scene={scene} />
          <b dir="auto">{shop.name}</b>
          <span>
            {printed.map((one, place) => (
              <Fragment key={one}>
                {place > 0 && ' · '}
                <bdi>{one}</bdi>
              </Fragment>
            ))}
          </span>
        </div>
        <hr />
        <span>
          {t('item').toUpperCase()}{' '}
          <bdi>
            {number}/{count}
          </bdi>{' '}
          · <bdi>{slide.cat.toUpperCase()}</bdi>
        </span>
        <Name scene={scene} />
        <Description scene={scene} />
        <hr />
        {price && (
          <div className="total">
            <span>
              {t('total').toUpperCase()}
              {slide.left !== null && <small>{t('onlyLeft', { n: slide.left }).toUpperCase()}</small>}
            </span>
            <Price scene={scene} />
          </div>
        )}
        {offer && <span>*** {offer.toUpperCase()} ***</span>}
        <CodeBlock scene={scene} size={170} words={t('scanToOrder').toUpperCase()}>
          <bdi>{link}</bdi>
        </CodeBlock>
        {slide.soldOut && <span className="stamp">{t('soldOut')}</span>}
      </div>
    </>
  );
}
